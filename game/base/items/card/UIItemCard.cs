namespace Vantor;

/// <summary>A card that shows one item. Each kind of card sets only the fields for the objects that it contains. The other fields stay null.</summary>
public class UIItemCard : Component
{
    const string PRICE_FORMAT = "<sprite=0> {0}", NW_FORMAT = "<sprite=5> {0}", DATE_FORMAT = "d";

    static readonly PictureStyle greyPictureStyle = new() { Greyness = 1 };

    /// <summary>True to show the item's net worth instead of its price.</summary>
    public bool useNWInsteadOfPrice;
    public Text? txtName, txtRarity, txtPrice, txtCollections, txtCategory, txtState, txtAcquisitionDate;

    /// <summary>The text that names the map location where this kind of item can be found.</summary>
    public Text? txtMapLocation;

    /// <summary>The text that names the item's appraisal status.</summary>
    public Text? txtAppraisalStatus;
    public Image? categoryIcon, itemIcon;
    public SceneObject? importantAlert;

    /// <summary>The view that shows the item as a 3D model. Until the model is loaded, the picture is shown instead.</summary>
    public UI.Item3DUI? item3DUI;
    public RarityContent? rarityContent;
    public SceneObject? newNotification, collectionNotification, collectionBig5Notification, scavengeNotification;
    public SceneObject? itemInfoButton;

    /// <summary>One symbol for each state of an item. The index is the <see cref="ItemState"/>.</summary>
    public SceneObject[] stateIcons = [];

    /// <summary>Symbols for the item's state. <see cref="DisableItemStateIcons"/> hides these symbols.</summary>
    public SceneObject[] itemStateIcons = [];

    /// <summary>One symbol for each appraisal status, all with the same parent. The index is the <see cref="AppraisalStatus"/>.</summary>
    public SceneObject[] appraisalStatusIcons = [];
    public bool hideAppraisalIfDamaged;

    /// <summary>The part of the card that is only shown for items that belong to no collection.</summary>
    public SceneObject? normalComponents;

    /// <summary>The part of the card that is only shown for items of a normal collection.</summary>
    public SceneObject? collectionComponents;

    /// <summary>The part of the card that is only shown for items of a Big 5 collection.</summary>
    public SceneObject? big5Components;
    public BoxGraphic? shapeBackground, itemBackground;
    public BoxStyle[] shapeBackgroundsByRarity = [], itemBackgroundsByRarity = [];

    /// <summary>The styles for the card and for the background of its picture while the card is shown in grey.</summary>
    public BoxStyle? greyCardStyle, greyPictureBackground;

    /// <summary>Labels that say why an item can't be used. Only the first reason that applies is shown.</summary>
    public ItemFilterComponent[] itemFilterComponents = [];

    /// <summary>Creates itemFilterComponents when a card needs them for the first time, because most cards never do.</summary>
    public Func<ItemFilterComponent[]>? buildFilterComponents;
    public bool colorRarity;

    /// <summary>The text colour of each rarity. The index is the <see cref="Rarity"/>.</summary>
    public Colour[] rarityColors = [];
    public bool hideNetworthIcon;

    bool isInitialized, isGreyed;
    int fillCount;
    int? shownPrice;
    (bool ShowAlert, bool UseFullPrice, bool HideItem, bool HideUnknownPrice) lastFillOptions;

    public RuntimeItemData? runtimeItemData { get; private set; }

    /// <summary>The colour of the item's rarity.</summary>
    public Colour RarityColor { get; private set; } = Colour.White;

    /// <summary>Shows an item. The task ends when the item's pictures are loaded.</summary>
    /// <param name="showAlert">Marks the item as important.</param>
    /// <param name="useFullPrice">Shows the price of a clean, undamaged item.</param>
    /// <param name="hideItem">Shows only a dark outline of the item.</param>
    public Task Fill(RuntimeItemData runtimeItemData, bool showAlert = false, bool useFullPrice = false, bool hideItem = false, bool hideUnknownPrice = true)
    {
        isInitialized = true;
        fillCount++;
        lastFillOptions = (showAlert, useFullPrice, hideItem, hideUnknownPrice);
        txtAcquisitionDate?.Content = runtimeItemData.acquisitionDate.ToLocalTime().ToString(DATE_FORMAT);

        // hide the date if the player doesn't own the item yet, for example because it is only on offer
        txtAcquisitionDate?.Object.Parent!.SetActive(runtimeItemData.acquisitionDate != default);
        txtState?.Content = HelperCore.GetLocalizedState(runtimeItemData.state);
        ShowOnly(stateIcons, (int)runtimeItemData.state);
        ShowAppraisal(runtimeItemData);
        importantAlert?.SetActive(showAlert);
        newNotification?.SetActive(runtimeItemData.isNew);
        CollectionElementsSetup(runtimeItemData);
        var filled = Fill(runtimeItemData, runtimeItemData.Definition, useFullPrice, hideItem, hideUnknownPrice);
        return item3DUI is null ? filled : Task.WhenAll(filled, LoadModel(runtimeItemData, hideItem));
    }

    async Task LoadModel(RuntimeItemData item, bool hideItem)
    {
        itemIcon?.Enabled = true;
        if (await item3DUI!.LoadItem3D(item.itemConfigId) is not { } model)
            return;

        model.SetItemData(item, hideItem);
        itemIcon?.Enabled = false;
    }

    static void ShowOnly(SceneObject[] icons, int shownIndex)
    {
        for (var index = 0; index < icons.Length; index++)
            icons[index].SetActive(index == shownIndex);
    }

    void ShowAppraisal(RuntimeItemData item)
    {
        if (appraisalStatusIcons.Length == 0)
            return;

        var isHidden = hideAppraisalIfDamaged && item.state != ItemState.NORMAL;
        appraisalStatusIcons[0].Parent!.SetActive(!isHidden);

        // leave the text empty for kinds of items that can never be appraised
        var isNeverAppraised = item.AppraisalStatus is AppraisalStatus.UNAPPRAISABLE or AppraisalStatus.NONE
            && ItemValueCalculator.IsUnappraisableItem(item.itemConfig?.Data);
        txtAppraisalStatus?.Content = isHidden || isNeverAppraised ? "" : HelperCore.GetLocalizedAppraisalStatus(item.AppraisalStatus);
        if (!isHidden)
            ShowOnly(appraisalStatusIcons, (int)item.AppraisalStatus);
    }

    /// <summary>Fills the card with the item's name, rarity, price, collections, category and pictures.</summary>
    protected virtual Task Fill(RuntimeItemData runtimeItemData, ItemData itemConfig, bool useFullPrice, bool hideItem, bool hideUnknownPrice)
    {
        this.runtimeItemData = runtimeItemData;
        TryUpdateName();
        txtRarity?.Content = HelperCore.GetLocalizedRarity(itemConfig.rarity, colorRarity && itemConfig.rarity >= 0);
        rarityContent?.Fill((int)itemConfig.rarity);
        ShowPrice(useNWInsteadOfPrice ? runtimeItemData.Networth : useFullPrice ? itemConfig.price : runtimeItemData.price);
        txtCollections?.Content = IsRelic(itemConfig)
            ? StringTables.Get(TextTables.Common, "season_relic")
            : HelperCore.GetLocalizedCollections(itemConfig.collectionsData);
        txtCategory?.Content = HelperCore.GetLocalizedCategory(itemConfig.category);
        if (itemConfig.rarity >= 0 && (int)itemConfig.rarity < rarityColors.Length)
            ShowRarityStyles((int)itemConfig.rarity);
        var icon = LoadIcon(itemIcon, itemConfig.id, itemConfig, static kind => kind.GetIconAddressableID(), hideItem ? Theme.UndiscoveredTint : Colour.White);
        var category = LoadIcon(categoryIcon, itemConfig.category, itemConfig, static kind => kind.GetCategoryIconAddressableID(), Colour.White);
        return icon.IsCompletedSuccessfully && category.IsCompletedSuccessfully ? Task.CompletedTask : Task.WhenAll(icon, category);
    }

    /// <summary>Returns whether items of this kind are relics. A relic belongs to a season instead of a collection.</summary>
    static bool IsRelic(ItemData kind) => GameData.Get<SettingsSeasonPassScriptable>().Data.IsRelicItem(kind.id);

    void ShowPrice(int number)
    {
        if (txtPrice is null || number == shownPrice)
            return;

        shownPrice = number;
        var text = HelperConvertAndFormat.FormatNumber(number);
        txtPrice.Content = useNWInsteadOfPrice && hideNetworthIcon ? text : TextFormat.FillPlaceholders(useNWInsteadOfPrice ? NW_FORMAT : PRICE_FORMAT, text);
    }

    void ShowRarityStyles(int rarity)
    {
        RarityColor = rarityColors[rarity];
        if (colorRarity)
            txtRarity?.Tint = RarityColor;
        if (rarity < shapeBackgroundsByRarity.Length)
            shapeBackground?.Style = isGreyed && greyCardStyle is not null ? greyCardStyle : shapeBackgroundsByRarity[rarity];
        if (rarity < itemBackgroundsByRarity.Length)
            itemBackground?.Style = isGreyed && greyPictureBackground is not null ? greyPictureBackground : itemBackgroundsByRarity[rarity];
    }

    /// <summary>Loads a picture and shows it, unless the card has been given another item in the meantime.</summary>
    async Task LoadIcon(Image? image, string cacheKey, ItemData kind, Func<ItemData, string> getAddress, Colour tint)
    {
        if (image is null)
            return;

        image.Tint = tint;
        if (cacheKey.Length == 0)
        {
            image.Picture = null;
            return;
        }

        var fill = fillCount;
        var loading = ItemPictureCache.GetPicture(cacheKey, kind, getAddress);
        if (!loading.HasFinishedLoading)
        {
            image.Picture = null;
            await loading.LoadTask;
        }

        if (fill == fillCount && !IsDestroyed)
            image.Picture = loading.Asset;
    }

    protected override void OnCreated() => StringTables.TextsChanged += OnLanguageChanged;

    /// <summary>Fills the card again after the language has changed.</summary>
    void OnLanguageChanged()
    {
        shownPrice = null;
        if (isInitialized && runtimeItemData is { } item)
            Fill(item, lastFillOptions.ShowAlert, lastFillOptions.UseFullPrice, lastFillOptions.HideItem, lastFillOptions.HideUnknownPrice).Forget();
    }

    /// <summary>Updates the item's name in the current language.</summary>
    public void TryUpdateName()
    {
        if (runtimeItemData is not null)
            txtName?.Content = runtimeItemData.GetItemName();
    }

    public void CollectionElementsSetup(RuntimeItemData item)
    {
        var isBig5 = item.Definition.IsBig5();
        var isCollection = item.Definition.HasCollection() && !isBig5;
        big5Components?.SetActive(isBig5);
        collectionComponents?.SetActive(isCollection);
        normalComponents?.SetActive(!isBig5 && !isCollection && !IsRelic(item.Definition));
        collectionBig5Notification?.SetActive(isBig5);
        collectionNotification?.SetActive(isCollection);
        if (isBig5 || isCollection)
            (isBig5 ? collectionBig5Notification : collectionNotification)?.Get<CollectionStatusIcon>()?.ShowItemStatus(item);
        var isHunted = item is { isNew: true, Definition.isScavengeHunt: true };
        scavengeNotification?.SetActive(isHunted);
        txtMapLocation?.Object.Parent!.SetActive(isHunted);
        if (isHunted && txtMapLocation is not null && GameData.MapPinSettings
            .FindScavengeHuntPin(GameData.Get<DatabaseAuctionPoolsScriptable>(), item.itemConfigId) is { } pin)
            txtMapLocation.Localize(new(TextTables.Common, "hunted_in"), HelperCore.GetLocalizedCity(pin));
    }

    /// <summary>Shows a label with the reason why the list's filters reject the item. Null hides the label.</summary>
    public void SetSorterData(RuntimeSortFilterData? sortFilterData)
    {
        if (itemFilterComponents.Length == 0 && sortFilterData is not null && buildFilterComponents is not null)
            itemFilterComponents = buildFilterComponents();
        var isFound = sortFilterData is null;
        foreach (var (filter, components, invertFilter) in itemFilterComponents)
        {
            var isReason = !isFound && !sortFilterData!.FilterItem(runtimeItemData!, filter, invertFilter);
            isFound |= isReason;
            foreach (var component in components)
                component.SetActive(isReason);
        }
    }

    /// <summary>Sets whether the card is shown in grey, which means that the item can't be used.</summary>
    public void SetGreyed(bool isGreyed)
    {
        this.isGreyed = isGreyed;
        itemIcon?.Style = isGreyed ? greyPictureStyle : PictureStyle.Fit;
        if (runtimeItemData is { Definition.rarity: >= 0 and var rarity })
            ShowRarityStyles((int)rarity);
    }

    public void DisableItemInfo() => itemInfoButton?.SetActive(false);

    public void DisableStateIcons() => Disable(stateIcons);

    public void DisableItemStateIcons()
    {
        collectionNotification?.SetActive(false);
        collectionBig5Notification?.SetActive(false);
        Disable(itemStateIcons);
    }

    void Disable(SceneObject[] icons)
    {
        foreach (var icon in icons)
            icon.SetActive(false);
        DisableItemInfo();
    }

    public void DisableAllElements()
    {
        normalComponents?.SetActive(false);
        collectionComponents?.SetActive(false);
        big5Components?.SetActive(false);
    }

    /// <summary>Removes the pictures from the card and releases the 3D model. The pictures stay in the cache for other cards.</summary>
    public virtual void Dispose()
    {
        if (!isInitialized)
            return;

        isInitialized = false;
        fillCount++;
        item3DUI?.ReleaseItem3D();
        itemIcon?.Picture = null;
        categoryIcon?.Picture = null;
    }

    protected override void OnDestroyed()
    {
        StringTables.TextsChanged -= OnLanguageChanged;
        Dispose();
    }

    public readonly record struct ItemFilterComponent(ItemFilter filter, SceneObject[] components, bool invertFilter = false);
}
