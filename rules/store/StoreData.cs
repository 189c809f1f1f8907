namespace Vantor.SettingsData;

/// <summary>The catalog of the store, with all products and pages.</summary>
public class StoreData
{
    /// <summary>How many banners of offers may open automatically in one session.</summary>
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

    public string? GetProductStoreIdByGameId(string gameProductId) => GetProductByID(gameProductId)?.pricing.storeProductId;

    public List<ProductData> GetProductsToAddToGroup() => products.FindAll(static product => !string.IsNullOrEmpty(product.automaticAddToStoreGroupOnEnabled));

    /// <summary>Returns the products that are added to a group automatically, and whose dates include the current time.</summary>
    public List<ProductData> GetProductsToAddToGroupUsingShowByDate(DateTime now)
    {
        return GetProductsToAddToGroup().FindAll(IsBetweenItsDates);

        bool IsBetweenItsDates(ProductData product) =>
            product.showWhen.Exists(rule => rule.IsAfterDate(now)) && product.hideWhen.Exists(rule => rule.IsBeforeDate(now));
    }

    /// <summary>Returns the products that the store offers to this player now. This works even if the store hasn't been opened.</summary>
    public IEnumerable<ProductData> GetAvailableProducts(IStoreCustomer customer)
    {
        foreach (var groupVisual in storeVisual.SelectMany(static page => page.groups))
        {
            var group = GetGroupByID(groupVisual.groupId);
            if (group?.IsShownTo(customer) != true)
                continue;

            foreach (var productVisual in groupVisual.products)
            {
                var product = GetProductByID(productVisual.gameProductId);
                if (product?.IsShownTo(customer) == true)
                    yield return product;
            }
        }
    }

    public bool HasAnyFreeProduct() => products.Exists(static product => product.IsFree);

    /// <summary>Returns the tag that the store's button shows, such as NEW or FREE.</summary>
    /// <param name="hasNewProduct">True if a product has appeared since the store was last closed.</param>
    public StoreSettings.StoreTags GetButtonTag(DateTime now, bool hasNewProduct)
    {
        if (buttonVisual.IsValidTag(now))
            return buttonVisual.tag;
        if (HasAnyFreeProduct())
            return StoreSettings.StoreTags.FREE;
        return hasNewProduct ? StoreSettings.StoreTags.NEW : StoreSettings.StoreTags.NONE;
    }

    public static StoreData CreateFromJSON(string text) => GameJson.Deserialize<StoreData>(text)!;
}

/// <summary>The settings record that contains the catalog of the store.</summary>
public class IAPStoreData : BaseData
{
    public StoreData storeData = new();
}

/// <summary>How the store's button on the home screen looks.
/// A tag for a promotion is shown only from <see cref="startTagDate"/> to <see cref="endTagDate"/>.</summary>
public class ButtonVisual
{
    public bool isShining;
    public StoreSettings.StoreTags tag;
    public DateTime startTagDate;
    public DateTime endTagDate;

    [JsonIgnore] public bool IsTimeTag => tag is StoreSettings.StoreTags.PROMO or StoreSettings.StoreTags.BONUS;

    public bool IsValidTimeTag(DateTime now) => startTagDate <= now && now <= endTagDate;

    public bool IsValidTag(DateTime now) => IsTimeTag && IsValidTimeTag(now);
}

/// <summary>One page of the store.</summary>
public class StoreVisual
{
    public StoreSettings.Stores storeId;
    public Promotion? promotion;

    /// <summary>The groups of products, in the order in which the page shows them.</summary>
    public List<GroupVisualData> groups = [];

    public GroupVisualData? GetGroupByID(string? id) => groups.Find(group => group.groupId == id);

    /// <summary>Adds each product to the group whose id is in <see cref="ProductData.automaticAddToStoreGroupOnEnabled"/>.
    /// Products that the group already contains aren't added again.</summary>
    public void AddProductsToGroup(IEnumerable<ProductData> products)
    {
        foreach (var product in products)
        {
            var group = GetGroupByID(product.automaticAddToStoreGroupOnEnabled);
            if (group is null)
                continue;

            var isInGroup = group.products.Exists(shownProduct => shownProduct.gameProductId == product.gameProductId);
            if (!isInGroup)
                group.products.Add(new() { gameProductId = product.gameProductId, visualStyle = StoreSettings.ProductVisualStyle.DEFAULT_ITEMS });
        }
    }
}

/// <summary>Changes the colour of a store page until a certain date.</summary>
public class Promotion
{
    public StoreSettings.StoreColor color;
    public DateTime endDate;

    public bool IsAvailable(DateTime now) => now < endDate;
}

/// <summary>How a group of products looks on a page of the store.</summary>
public class GroupVisualData
{
    public string groupId = "";
    public string? localizationTitleId;
    public StoreSettings.GroupStyle visualStyle;
    public List<ProductVisualData> products = [];
}

/// <summary>A group of products, and the rules that decide when it is shown.</summary>
public class GroupData
{
    public string groupId = "";
    public bool enabled;
    public List<EntryRulesData> showWhen = [];
    public List<EntryRulesData> hideWhen = [];

    /// <summary>True if this group of products can appear in the store again, some time after it was hidden.</summary>
    public bool isResettable;
    public int resettableDelayInMinutes;

    /// <summary>Checks whether the store shows this group of products to this player now.</summary>
    public bool IsShownTo(IStoreCustomer customer)
    {
        var availability = customer.StoreHistory.groupsAvailability.GetValueOrDefault(groupId);
        return enabled && EntryRulesData.AreRulesMet(showWhen, hideWhen, customer, availability);
    }
}
