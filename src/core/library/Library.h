#pragma once
#include "base/Instance.h"
#include "core/library/LibraryData.h"
#include <algorithm>
#include <memory>
#include <span>
#include <unordered_map>

namespace Quillmont::Core {

/// One library of the game data. It points into the document it was loaded from, until it is cleared.
class BaseLibrary {
public:
    virtual ~BaseLibrary() = default;
    /// Also the name of its member in the document.
    const std::string& Name() const { return _name; }

    void Load(BaseLibrariesData& data);
    void Clear();
    /// Whether it would accept its part of the document; the library itself does not change.
    bool TestDataValidity(BaseLibrariesData& data);

protected:
    explicit BaseLibrary(std::string name) : _name(std::move(name)) {}

    virtual void PerformLoadRawData(const RawLibraryData& data) = 0;
    virtual void OnLoaded() {}
    virtual void OnClear() {}
    virtual void PerformRawDataClear() = 0;
    virtual bool SupportsValidation() const { return false; }
    virtual bool PerformTestDataValidity(const RawLibraryData& data) = 0;

private:
    RawLibraryData GetLibraryRawData(BaseLibrariesData& data) const;
    std::string _name;
};

/// Gives each library class its one `Instance`.
template<class TLibrary>
class BaseInstanceLibrary : public BaseLibrary, public Base::Instance<TLibrary> {
protected:
    explicit BaseInstanceLibrary(std::string name) : BaseLibrary(CheckIsFirst(std::move(name))) {}

private:
    static std::string CheckIsFirst(std::string name) {
        if (Base::Instance<TLibrary>::TryGet()) throw Base::Error("already instantiated!");
        return name;
    }
};

/// A library of items with unique ids.
template<class TLibrary, class TItem>
class BaseItemListLibrary : public BaseInstanceLibrary<TLibrary> {
public:
    /// Null when no item has the id. The first look after a load fails when two items share one id; later ones answer
    /// with the later item.
    virtual TItem* GetItem(int id) {
        if (_itemsById.empty() && ItemCount() > 0) {
            for (TItem& item : *_items) _itemsById[item.id] = &item;
            if (_itemsById.size() < _items->size())
                throw Base::Error("Duplicate item id detected in library '" + this->Name() + "'");
        }
        const auto found = _itemsById.find(id);
        return found == _itemsById.end() ? nullptr : found->second;
    }
    int ItemCount() const { return _items ? static_cast<int>(_items->size()) : 0; }
    virtual std::span<TItem> EnumerateItems() { return _items ? std::span<TItem>(*_items) : std::span<TItem>(); }

protected:
    BaseItemListLibrary(std::string name, bool sortedById)
        : BaseInstanceLibrary<TLibrary>(std::move(name)), _sortedById(sortedById) {}

    void PerformLoadRawData(const RawLibraryData& data) override {
        _items = data.As<std::vector<TItem>>();
        if (!_items) throw Base::Error("data is not List of LibItem!");
        if (_sortedById) std::stable_sort(_items->begin(), _items->end(), BaseLibItem::CompareById);
        for (TItem& item : *_items) item.PostLoad();
    }
    void PerformRawDataClear() override {
        _items = nullptr;
        _itemsById.clear();
    }
    bool PerformTestDataValidity(const RawLibraryData& data) override {
        auto* items = data.As<std::vector<TItem>>();
        if (!items) throw Base::Error("data is not List of LibItem!!");
        return TestItemsAreValid(*items);
    }
    /// Asks every item, so that each can tell what is wrong with it.
    virtual bool TestItemsAreValid(std::span<TItem> items) {
        bool areValid = true;
        for (TItem& item : items) areValid &= TestItemIsValid(item);
        return areValid;
    }
    virtual bool TestItemIsValid(TItem&) { return true; }

private:
    std::vector<TItem>* _items = nullptr;
    std::unordered_map<int, TItem*> _itemsById;
    bool _sortedById;
};

/// A library that is one record.
template<class TLibrary, class TData>
class BaseSingleDataLibrary : public BaseInstanceLibrary<TLibrary> {
public:
    TData* Data() const { return _data; } ///< null when nothing is loaded
    void SetData(TData* data) { _data = data; }

protected:
    using BaseInstanceLibrary<TLibrary>::BaseInstanceLibrary;

    void PerformLoadRawData(const RawLibraryData& data) override {
        _data = &Check(data);
        _data->PostLoad();
    }
    void PerformRawDataClear() override { _data = nullptr; }
    bool PerformTestDataValidity(const RawLibraryData& data) override { return TestDataIsValid(Check(data)); }
    virtual bool TestDataIsValid(TData&) { throw Base::Error("not implemented"); }

private:
    static TData& Check(const RawLibraryData& data) {
        if (TData* record = data.As<TData>()) return *record;
        throw Base::Error("invalid data type!");
    }
    TData* _data = nullptr;
};

/// All libraries of the game, in the order in which they are loaded.
class BaseLibraryList {
public:
    virtual ~BaseLibraryList() = default;

    /// An error stops at the library that failed: those before it hold the new data, the others nothing. Whoever calls
    /// loads the last good document again.
    void LoadData(BaseLibrariesData& data);
    void ClearData();
    /// Ends at the first library that refuses its part.
    bool IsDataValid(BaseLibrariesData& data);
    /// The names of all libraries as a JSON object with an empty object for each.
    const std::string& GetFilter();

protected:
    using Libraries = std::vector<std::unique_ptr<BaseLibrary>>;
    virtual Libraries CreateLibraries() = 0;

private:
    Libraries& Items();
    Libraries _items;
    std::string _filter;
};

/// Gives the one list of the game, which is made when first asked for.
template<class TList>
class BaseInstanceLibraryList : public BaseLibraryList {
public:
    static TList& Instance() {
        if (!_instance) _instance = std::make_unique<TList>();
        return *_instance;
    }
    static void Reset() { _instance.reset(); } ///< for tests

private:
    inline static std::unique_ptr<TList> _instance;
};

} // namespace Quillmont::Core
