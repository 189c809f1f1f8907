namespace Vantor.UI;

/// <summary>A cell for one skin. It shows the picture, the net worth, and the price or the reason why the skin is locked.</summary>
public sealed class SkinCell : FancyGridViewCell<SkinItemData, SkinsContext>
{
    const string DEFAULT_REQUIREMENT_FORMAT = "requiriment_{0}_default", DEFAULT_SPECIFIC_SEASON_PASS_FORMAT = "requiriment_specific_season_pass",
        FORMAT_TEXTMESH_ICON_VALUE = "<size=110%><sprite=6><sprite={0}></size>{1}", EMPTY_REQUEIREMENT_VALUE_KEY = "none";

    public static readonly PooledTemplate<ReusableCell<SkinItemData, SkinsContext>> CellTemplate = new("skin", static parent =>
    {
        SkinCell cell = null!;
        var card = SkinOrStatueCard.Build(parent, "skin", SkinOrStatueCard.CardSizeWithNetworth, () => cell.OnClick());
        return cell = card.CardObject.Add<SkinCell>(created => created.card = card);
    });

    SkinOrStatueCard card = null!;
    SkinItemData item = null!;
    AddressableAsset<Picture>? addressableHandleItemIcon;

    /// <summary>The settings of the skin; null for the basic look.</summary>
    public SettingsSkinData? settingsSkinData { get; private set; }

    /// <summary>True if the player neither owns the skin nor can buy it yet.</summary>
    public bool IsLocked { get; private set; } = true;

    /// <summary>True if the player meets all requirements for the skin.</summary>
    public bool hasRequirements => !IsLocked;

    /// <summary>The price of the skin; null if there is nothing to pay.</summary>
    public CostData? costData { get; private set; }

    public string? skinId => item.skinId;

    public bool IsActiveNotification => card.NewBadge.IsActiveSelf;

    /// <summary>True if the cell has the badge of a skin that the player hasn't seen yet.</summary>
    public bool HasNewBadge => IsActiveNotification;

    static PlayerSkinsData PlayerSkins => GameData.Get<RuntimePlayerSkinsScriptable>().Data;

    bool IsOwned => skinId is null || PlayerSkins.GetUnlockedSkinById(skinId) is not null;

    /// <summary>Lets the cell show another skin.</summary>
    public override void UpdateContent(SkinItemData itemData)
    {
        Context.cellSkins[itemData] = this;
        item = itemData;
        settingsSkinData = GameData.Get<SettingsSkinsScriptable>().Data.GetSkinById(itemData.skinId);
        FillView(fillIcon: true);
    }

    public void OnClick()
    {
        if (settingsSkinData is not null && !IsLocked && HasNewBadge)
            MarkAsSeen(settingsSkinData);

        item.skinsMenu.PreviewSkin(skinId);
    }

    /// <summary>Removes the badge of a new skin from this cell and, if no other new skin is left there, from the tab.</summary>
    void MarkAsSeen(SettingsSkinData skin)
    {
        NotificationHelper.MarkAsSeen(skin.id, SkinsMenu.ADVISE_NEW_SKIN_ITEM_KEY);
        ShowNewBadge(false);
        item.skinsMenu.UpdateSpecificTab(skin.subType);
    }

    public void SetPreviewing(bool isPreviewed) => card.PreviewFrame.SetActive(isPreviewed);

    public void SetNotifyObj(bool isNew) => card.NewBadge.SetActive(isNew);

    /// <summary>Shows or hides the badge of a skin that the player hasn't seen yet.</summary>
    public void ShowNewBadge(bool isNew) => SetNotifyObj(isNew);

    /// <summary>Updates the cell.</summary>
    /// <param name="fillIcon">True to also load the picture, because the cell shows another skin than before.</param>
    public void FillView(bool fillIcon)
    {
        var lockReason = GetLockReason();
        IsLocked = lockReason is not null;
        var isForSale = !IsLocked && !IsOwned;
        costData = isForSale ? FindPrice() : null;

        card.NameText.Content = GetNameAndPriceText();
        card.SetLockReason(lockReason);
        card.ShowNetworth(GetNetworthText());
        ShowNewBadge(!IsLocked && IsNewSkin());
        if (fillIcon)
            FillIcon().Forget();

        card.AppliedMark.SetActive(PlayerSkins.IsSkinApplied(item.skinType, item.skinPlacement, skinId));
        SetPreviewing(item.skinsMenu.previewSkinId == skinId);
    }

    /// <summary>Returns the skin's name and, if the skin can be bought, its price in a second line.</summary>
    string GetNameAndPriceText()
    {
        var name = settingsSkinData is null ? DecorationTexts.GetText("basic_look") : GetSkinName(settingsSkinData);
        if (costData is null)
            return name;

        var currencyIcon = HelperConvertAndFormat.GetTextIcon(costData.currencySubType);
        return $"{name}<br>{currencyIcon} {HelperConvertAndFormat.FormatNumber(costData.price)}";
    }

    /// <summary>Returns the name of a skin. Skins that are sold have the same name as their product in the store.</summary>
    static string GetSkinName(SettingsSkinData skin)
    {
        var isSold = skin.gameProductId.Length > 0;
        return isSold ? StringTables.Get(TextTables.Store, $"product_{skin.gameProductId}") : DecorationTexts.GetText(skin.id);
    }

    /// <summary>Returns the net worth that the skin adds; empty for the basic look.</summary>
    string GetNetworthText()
    {
        if (settingsSkinData is null)
            return "";

        var networthIcon = HelperConvertAndFormat.GetIndexIcon(nameof(EnumIcons.NET_WORTH));
        return string.Format(FORMAT_TEXTMESH_ICON_VALUE, networthIcon, HelperConvertAndFormat.FormatNumber(settingsSkinData.networth));
    }

    /// <summary>Returns true if the player hasn't seen this skin before.</summary>
    bool IsNewSkin() => settingsSkinData is not null
        && NotificationHelper.CheckNotificationIsNew(settingsSkinData.id, SkinsMenu.ADVISE_NEW_SKIN_ITEM_KEY, addIfNew: false);

    /// <summary>Returns the text that says why the skin is locked, or null if it isn't locked.</summary>
    string? GetLockReason()
    {
        if (IsOwned || settingsSkinData is null)
            return null;

        var requirements = settingsSkinData.requirements;
        var requiredLevel = PlayerStatusData.GetSpecificRequirement(requirements, RequirementsType.LEVEL);
        if (requiredLevel is not null && !GameData.PlayerStatus.CheckRequirement(requiredLevel))
            return PlayerStatusData.GetRequirementText(requiredLevel);

        // the player can't buy such a skin, but gets it from a season pass, for example
        var notForSaleRequirement = PlayerStatusData.GetOneOfSpecificRequirement(requirements, SkinsMenu.NotForSaleRequirements);
        if (notForSaleRequirement is not null)
            return GetNotForSaleText(notForSaleRequirement);

        var canBeBought = settingsSkinData.gameProductId.Length > 0;
        return canBeBought ? null : GetDefaultText(RequirementsType.LOCKED);
    }

    /// <summary>Returns the text that says how the player can get a skin that isn't for sale.</summary>
    static string GetNotForSaleText(RequirementData requirement)
    {
        // the value is "none", the number of a season, or the key of a text
        var value = requirement.value;
        var isNone = string.IsNullOrEmpty(value) || value.Equals(EMPTY_REQUEIREMENT_VALUE_KEY, StringComparison.OrdinalIgnoreCase);
        if (isNone)
            return GetDefaultText(requirement.requirementSubType);

        var isSeasonPass = requirement.requirementSubType == RequirementsType.SEASON_PASS;
        if (isSeasonPass && int.TryParse(value, CultureInfo.InvariantCulture, out var season))
            return TextFormat.FillPlaceholders(StringTables.Get(TextTables.Skins, DEFAULT_SPECIFIC_SEASON_PASS_FORMAT), season);

        return StringTables.Get(TextTables.Skins, value);
    }

    /// <summary>Returns the general text for a type of requirement.</summary>
    static string GetDefaultText(RequirementsType type)
    {
        var textKey = string.Format(DEFAULT_REQUIREMENT_FORMAT, type.ToString().ToLowerInvariant());
        return StringTables.Get(TextTables.Skins, textKey);
    }

    /// <summary>Returns the price of the skin's product in the store, or null if the store doesn't have the product.</summary>
    public CostData? FindPrice()
    {
        var product = GameData.StoreSettings.storeData.GetProductByID(settingsSkinData!.gameProductId);
        return product is null ? null : Currencies.CreateCost(product.productCostType, product.pricing.cost);
    }

    /// <summary>Shows the picture of the basic look immediately, and that of a skin as soon as it is loaded.</summary>
    async Task FillIcon()
    {
        var requestedItem = item;
        card.Picture.Picture = requestedItem.defaultIcon;
        UnloadIcon();

        if (requestedItem.skinId is null)
            return;

        // the cell may show another skin when the picture is loaded
        var icon = await HelperCity.LoadBuildingIcon(requestedItem.skinId, card.Picture);
        var isStillShown = !IsDestroyed && requestedItem == item;
        if (isStillShown)
            addressableHandleItemIcon = icon;
        else
            HelperCity.ReleaseIcon(icon);
    }

    public void UnloadIcon() => addressableHandleItemIcon = HelperCity.ReleaseIcon(addressableHandleItemIcon);

    protected override void OnDestroyed() => UnloadIcon();
}
