// Keeps the floor's library non-empty until its first source stands here.
