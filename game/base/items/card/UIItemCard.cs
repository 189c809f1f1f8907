namespace Vantor;

/// <summary>A card that shows one item. Each kind of card sets only the fields for the objects that it contains. The other fields stay null.</summary>
public class UIItemCard : Component
{
    // sprite 0 is the icon before a price, and sprite 5 the icon before a net worth
    const string PRICE_FORMAT = "<sprite=0> {0}", NW_FORMAT = "<sprite=5> {0}", NumberOnlyFormat = "{0}", DATE_FORMAT = "d";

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

    /// <summary>True to hide the appraisal status of dirty and broken items.</summary>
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

    /// <summary>True to show the name of the rarity in its colour, and with a capital letter.</summary>
    public bool colorRarity;

    /// <summary>The text colour of each rarity. The index is the <see cref="Rarity"/>.</summary>
    public Colour[] rarityColors = [];
    public bool hideNetworthIcon;

    bool isInitialized, isGreyed;

    /// <summary>Grows each time when the card is filled or emptied. A picture that was requested for an earlier version isn't shown any more.</summary>
    int contentVersion;

    /// <summary>The price or net worth that the card shows. Null if the text must be written again.</summary>
    int? shownPrice;
    (bool ShowAlert, bool UseFullPrice, bool HideItem, bool HideUnknownPrice) lastFillOptions;

    public RuntimeItemData? runtimeItemData { get; private set; }

    /// <summary>The colour of the item's rarity.</summary>
    public Colour RarityColor { get; private set; } = Colour.White;

    /// <summary>Shows an item. The task ends when the item's pictures are loaded.</summary>
    /// <param name="showAlert">Marks the item as important.</param>
    /// <param name="useFullPrice">Shows the price of a clean, undamaged item.</param>
    /// <param name="hideItem">Shows only a dark outline of the item.</param>
    /// <param name="hideUnknownPrice">Allows a subclass to hide a price that the player doesn't know yet. This card always shows the price.</param>
    public Task Fill(RuntimeItemData runtimeItemData, bool showAlert = false, bool useFullPrice = false, bool hideItem = false, bool hideUnknownPrice = true)
    {
        isInitialized = true;
        contentVersion++;
        lastFillOptions = (showAlert, useFullPrice, hideItem, hideUnknownPrice);

        ShowStatus(runtimeItemData, showAlert);
        var loadingPictures = ShowKindAndPrice(runtimeItemData, useFullPrice, hideItem, hideUnknownPrice);
        if (item3DUI is null)
            return loadingPictures;

        var loadingModel = LoadModel(item3DUI, runtimeItemData, hideItem);
        return Task.WhenAll(loadingPictures, loadingModel);
    }

    /// <summary>Shows the item's state and appraisal, the date when the player got it, and symbols such as "new".</summary>
    void ShowStatus(RuntimeItemData item, bool showAlert)
    {
        ShowAcquisitionDate(item.acquisitionDate);
        txtState?.Content = HelperCore.GetLocalizedState(item.state);
        ShowOnly(stateIcons, (int)item.state);
        ShowAppraisal(item);

        importantAlert?.SetActive(showAlert);
        newNotification?.SetActive(item.isNew);
        ShowCollectionAndHunt(item);
    }

    /// <summary>Shows when the player got the item. Hides the date if the player doesn't own it yet, for example because it is only on offer.</summary>
    void ShowAcquisitionDate(DateTime date)
    {
        txtAcquisitionDate?.Content = date.ToLocalTime().ToString(DATE_FORMAT);
        txtAcquisitionDate?.Object.Parent!.SetActive(date != default);
    }

    /// <summary>Shows the item's picture until its 3D model is loaded, and then the model instead.</summary>
    async Task LoadModel(UI.Item3DUI modelView, RuntimeItemData item, bool hideItem)
    {
        var picture = itemIcon;
        picture?.Enabled = true;

        // null if there is no model, or if the card has been given another item in the meantime
        var model = await modelView.LoadItem3D(item.itemConfigId);
        if (model is null)
            return;

        model.SetItemData(item, hideItem);
        picture?.Enabled = false;
    }

    static void ShowOnly(SceneObject[] icons, int shownIndex)
    {
        for (var index = 0; index < icons.Length; index++)
            icons[index].SetActive(index == shownIndex);
    }

    /// <summary>Shows the symbol and the text for the item's appraisal status.</summary>
    void ShowAppraisal(RuntimeItemData item)
    {
        if (appraisalStatusIcons.Length == 0)
            return;

        var isDamaged = item.state != ItemState.NORMAL;
        var isShown = !isDamaged || !hideAppraisalIfDamaged;
        var parentOfAllIcons = appraisalStatusIcons[0].Parent!;
        parentOfAllIcons.SetActive(isShown);
        if (isShown)
            ShowOnly(appraisalStatusIcons, (int)item.AppraisalStatus);

        var hasText = isShown && HasStatusOrCanBeAppraised(item);
        txtAppraisalStatus?.Content = hasText ? HelperCore.GetLocalizedAppraisalStatus(item.AppraisalStatus) : "";
    }

    static bool HasStatusOrCanBeAppraised(RuntimeItemData item)
    {
        var hasStatus = item.AppraisalStatus is not (AppraisalStatus.UNAPPRAISABLE or AppraisalStatus.NONE);
        return hasStatus || !ItemValueCalculator.IsUnappraisableItem(item.itemConfig?.Data);
    }

    Task ShowKindAndPrice(RuntimeItemData item, bool useFullPrice, bool hideItem, bool hideUnknownPrice) =>
        Fill(item, item.Definition, useFullPrice, hideItem, hideUnknownPrice);

    /// <summary>
    /// Shows the item's name, rarity, price, collections, category and pictures. The task ends when the pictures are loaded. An override must call the base
    /// method.
    /// </summary>
    /// <param name="itemConfig">The settings for this kind of item.</param>
    /// <param name="useFullPrice">Shows the price of a clean, undamaged item.</param>
    /// <param name="hideItem">Shows only a dark outline of the item.</param>
    /// <param name="hideUnknownPrice">Allows an override to hide a price that the player doesn't know yet. This method always shows the price.</param>
    protected virtual Task Fill(RuntimeItemData runtimeItemData, ItemData itemConfig, bool useFullPrice, bool hideItem, bool hideUnknownPrice)
    {
        this.runtimeItemData = runtimeItemData;
        TryUpdateName();
        ShowRarity(itemConfig.rarity);
        ShowPriceOrNetworth(runtimeItemData, useFullPrice);
        txtCollections?.Content = GetCollectionText(itemConfig);
        txtCategory?.Content = HelperCore.GetLocalizedCategory(itemConfig.category);
        return LoadPictures(itemConfig, hideItem);
    }

    /// <summary>Shows the pictures of the item and its category. The task ends when both are loaded.</summary>
    Task LoadPictures(ItemData itemConfig, bool hideItem)
    {
        // a hidden item has a dark tint, so that only its outline is visible
        var itemTint = hideItem ? Theme.UndiscoveredTint : Colour.White;
        var loadingItem = LoadIcon(itemIcon, cacheKey: itemConfig.id, itemConfig, static config => config.GetIconAddressableID(), itemTint);
        var loadingCategory =
            LoadIcon(categoryIcon, cacheKey: itemConfig.category, itemConfig, static config => config.GetCategoryIconAddressableID(), Colour.White);

        // pictures that were in the cache are already shown
        var areBothShown = loadingItem.IsCompletedSuccessfully && loadingCategory.IsCompletedSuccessfully;
        return areBothShown ? Task.CompletedTask : Task.WhenAll(loadingItem, loadingCategory);
    }

    /// <summary>Returns the names of the collections to which this kind of item belongs. For a relic, returns a text about its season.</summary>
    static string GetCollectionText(ItemData kind)
    {
        if (IsRelic(kind))
            return StringTables.Get(TextTables.Common, "season_relic");

        return HelperCore.GetLocalizedCollections(kind.collectionsData);
    }

    /// <summary>Returns whether items of this kind are relics. A relic belongs to a season instead of a collection.</summary>
    static bool IsRelic(ItemData kind) => GameData.Get<SettingsSeasonPassScriptable>().Data.IsRelicItem(kind.id);

    void ShowPriceOrNetworth(RuntimeItemData item, bool useFullPrice)
    {
        if (useNWInsteadOfPrice)
            ShowNumber(item.Networth, hideNetworthIcon ? NumberOnlyFormat : NW_FORMAT);
        else
            ShowNumber(useFullPrice ? item.Definition.price : item.price, PRICE_FORMAT);
    }

    void ShowNumber(int number, string format)
    {
        if (txtPrice is null || number == shownPrice)
            return;

        shownPrice = number;
        txtPrice.Content = TextFormat.FillPlaceholders(format, HelperConvertAndFormat.FormatNumber(number));
    }

    void ShowRarity(Rarity rarity)
    {
        var hasRarity = rarity != Rarity.NONE;
        txtRarity?.Content = HelperCore.GetLocalizedRarity(rarity, firstLetterUppercase: colorRarity && hasRarity);
        rarityContent?.Fill((int)rarity);
        if (hasRarity && (int)rarity < rarityColors.Length)
            UpdateColours((int)rarity);
    }

    /// <summary>Gives the card the colours of a rarity. The backgrounds are grey instead if the item can't be used.</summary>
    void UpdateColours(int rarity)
    {
        RarityColor = rarityColors[rarity];
        if (colorRarity)
            txtRarity?.Tint = RarityColor;

        ShowRarityOrGreyStyle(shapeBackground, shapeBackgroundsByRarity, rarity, greyCardStyle);
        ShowRarityOrGreyStyle(itemBackground, itemBackgroundsByRarity, rarity, greyPictureBackground);
    }

    /// <param name="stylesByRarity">Empty if the background always keeps its style.</param>
    /// <param name="greyStyle">Null if the background doesn't turn grey.</param>
    void ShowRarityOrGreyStyle(BoxGraphic? background, BoxStyle[] stylesByRarity, int rarity, BoxStyle? greyStyle)
    {
        if (rarity >= stylesByRarity.Length)
            return;

        var turnsGrey = isGreyed && greyStyle is not null;
        background?.Style = turnsGrey ? greyStyle! : stylesByRarity[rarity];
    }

    /// <summary>Loads a picture and shows it, unless the card has been given another item in the meantime.</summary>
    /// <param name="cacheKey">The id under which the picture is cached. Empty to show no picture.</param>
    /// <param name="getAddress">Returns the address of the picture for the item's settings.</param>
    async Task LoadIcon(Image? image, string cacheKey, ItemData itemConfig, Func<ItemData, string> getAddress, Colour tint)
    {
        if (image is null)
            return;

        image.Tint = tint;
        if (cacheKey.Length == 0)
        {
            image.Picture = null;
            return;
        }

        var requestedVersion = contentVersion;
        var picture = ItemPictureCache.GetPicture(cacheKey, itemConfig, getAddress);
        if (!picture.HasFinishedLoading)
        {
            image.Picture = null;
            await picture.LoadTask;
        }

        // the card may have been filled with another item, or destroyed
        var isStillWanted = requestedVersion == contentVersion && !IsDestroyed;
        if (isStillWanted)
            image.Picture = picture.Asset;
    }

    protected override void OnCreated() => StringTables.TextsChanged += OnLanguageChanged;

    /// <summary>Fills the card again after the language has changed.</summary>
    void OnLanguageChanged()
    {
        // languages have different thousands separators, so the same number must be shown again
        shownPrice = null;
        if (!isInitialized || runtimeItemData is null)
            return;

        var options = lastFillOptions;
        Fill(runtimeItemData, options.ShowAlert, options.UseFullPrice, options.HideItem, options.HideUnknownPrice).Forget();
    }

    /// <summary>Updates the item's name in the current language.</summary>
    public void TryUpdateName()
    {
        if (runtimeItemData is not null)
            txtName?.Content = runtimeItemData.GetItemName();
    }

    /// <summary>Updates the parts and symbols of the card that depend on the item's collection.</summary>
    public void CollectionElementsSetup(RuntimeItemData item) => ShowCollectionAndHunt(item);

    /// <summary>Shows the parts and symbols of the card for the item's collection, and for a scavenge hunt.</summary>
    void ShowCollectionAndHunt(RuntimeItemData item)
    {
        var hasCollection = item.Definition.HasCollection();
        var isBig5 = item.Definition.IsBig5();
        var isOtherCollection = hasCollection && !isBig5;
        big5Components?.SetActive(isBig5);
        collectionComponents?.SetActive(isOtherCollection);

        // relics belong to a season instead of a collection
        var isNormalItem = !hasCollection && !IsRelic(item.Definition);
        normalComponents?.SetActive(isNormalItem);

        ShowCollectionIcon(collectionBig5Notification, isBig5, item);
        ShowCollectionIcon(collectionNotification, isOtherCollection, item);
        ShowScavengeHunt(item);
    }

    static void ShowCollectionIcon(SceneObject? icon, bool isShown, RuntimeItemData item)
    {
        icon?.SetActive(isShown);
        if (isShown)
            icon?.Get<CollectionStatusIcon>()?.ShowItemStatus(item);
    }

    /// <summary>Marks a new item of a scavenge hunt, and names the place where the player can find it.</summary>
    void ShowScavengeHunt(RuntimeItemData item)
    {
        var isHunted = item is { isNew: true, Definition.isScavengeHunt: true };
        scavengeNotification?.SetActive(isHunted);
        txtMapLocation?.Object.Parent!.SetActive(isHunted);
        if (!isHunted || txtMapLocation is null)
            return;

        var pin = GameData.MapPinSettings.FindScavengeHuntPin(GameData.Get<DatabaseAuctionPoolsScriptable>(), item.itemConfigId);
        if (pin is not null)
            txtMapLocation.Localize(new(TextTables.Common, "hunted_in"), HelperCore.GetLocalizedCity(pin));
    }

    /// <summary>Shows the label that says why the list's filters reject the item. Null hides all labels.</summary>
    public void SetSorterData(RuntimeSortFilterData? sortFilterData)
    {
        const int noLabel = -1;
        var shownIndex = noLabel;
        if (sortFilterData is not null)
        {
            CreateMissingLabels();
            shownIndex = FindLabelWithReason(sortFilterData);
        }

        for (var index = 0; index < itemFilterComponents.Length; index++)
            foreach (var partOfLabel in itemFilterComponents[index].components)
                partOfLabel.SetActive(index == shownIndex);
    }

    void CreateMissingLabels()
    {
        if (itemFilterComponents.Length == 0 && buildFilterComponents is not null)
            itemFilterComponents = buildFilterComponents();
    }

    /// <summary>Returns the index of the first label whose filter rejects the item, or -1.</summary>
    int FindLabelWithReason(RuntimeSortFilterData filters) =>
        Array.FindIndex(itemFilterComponents, label => !filters.FilterItem(runtimeItemData!, label.filter, label.invertFilter));

    /// <summary>Sets whether the card is shown in grey, which means that the item can't be used.</summary>
    public void SetGreyed(bool isGreyed)
    {
        this.isGreyed = isGreyed;
        itemIcon?.Style = isGreyed ? greyPictureStyle : PictureStyle.Fit;

        var rarity = runtimeItemData?.Definition.rarity ?? Rarity.NONE;
        if (rarity != Rarity.NONE)
            UpdateColours((int)rarity);
    }

    public void DisableItemInfo() => itemInfoButton?.SetActive(false);

    /// <summary>Hides the symbols in <see cref="stateIcons"/>, and the button for the item's details.</summary>
    public void DisableStateIcons() => Disable(stateIcons);

    /// <summary>Hides the symbols of collections and those in <see cref="itemStateIcons"/>, and the button for the item's details.</summary>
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

    /// <summary>Hides the parts of the card that depend on the item's collection.</summary>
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

        // pictures that are still loading aren't shown any more
        contentVersion++;
        item3DUI?.ReleaseItem3D();
        itemIcon?.Picture = null;
        categoryIcon?.Picture = null;
    }

    protected override void OnDestroyed()
    {
        StringTables.TextsChanged -= OnLanguageChanged;
        Dispose();
    }

    /// <summary>The objects that say that a filter rejects the item.</summary>
    public readonly record struct ItemFilterComponent(ItemFilter filter, SceneObject[] components, bool invertFilter = false);
}
