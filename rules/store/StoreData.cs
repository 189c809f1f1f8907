namespace Vantor.SettingsData;

/// <summary>The store's catalogue.</summary>
public class StoreData
{
    /// <summary>How many banners may open by themselves in one session.</summary>
    public int autoOfferLimit;
    public ButtonVisual buttonVisual = new();
    public List<StoreVisual> storeVisual = [];
    public List<OfferBannerData> offerBanners = [];
    public List<GroupData> groups = [];
    public List<ProductData> products = [];

    public GroupData? GetGroupByID(string id) => groups.Find(group => group.groupId == id);

    public ProductData? GetProductByID(string id) => products.Find(product => product.gameProductId == id);

    public ProductData? GetProductByStoreProductID(string? storeProductId) =>
        string.IsNullOrEmpty(storeProductId) ? null : products.Find(product => product.pricing.storeProductId == storeProductId);
}

/// <summary>Holds the catalogue as a settings record.</summary>
public class IAPStoreData : BaseData
{
    public StoreData storeData = new();
}

/// <summary>How the home screen's store button looks; a tag of a promotion shows between two dates.</summary>
public class ButtonVisual
{
    public bool isShining;
    public StoreSettings.StoreTags tag;
    public DateTime startTagDate;
    public DateTime endTagDate;
}

/// <summary>One page of the store.</summary>
public class StoreVisual
{
    public StoreSettings.Stores storeId;
    public Promotion? promotion;

    /// <summary>In the order in which they stand on the page.</summary>
    public List<GroupVisualData> groups = [];
}

/// <summary>Colours the page until a date.</summary>
public class Promotion
{
    public StoreSettings.StoreColor color;
    public DateTime endDate;
}

/// <summary>How a group of products stands on the page.</summary>
public class GroupVisualData
{
    public string groupId = "";
    public string? localizationTitleId;
    public StoreSettings.GroupStyle visualStyle;
    public List<ProductVisualData> products = [];
}

/// <summary>A group of products, and when it is there.</summary>
public class GroupData
{
    public string groupId = "";
    public bool enabled;
    public List<EntryRulesData> showWhen = [];
    public List<EntryRulesData> hideWhen = [];

    /// <summary>Begins anew some time after it was hidden.</summary>
    public bool isResettable;
    public int resettableDelayInMinutes;
}
