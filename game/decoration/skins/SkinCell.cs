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

    /// <summary>True if the player owns the skin or can buy it.</summary>
    public bool hasRequirements { get; private set; }

    /// <summary>The price of the skin; null if there is nothing to pay.</summary>
    public CostData? costData { get; private set; }

    public string? skinId => item.skinId;

    public bool IsLocked => !hasRequirements;

    public bool IsActiveNotification => card.NewBadge.IsActiveSelf;

    static PlayerSkinsData PlayerSkins => GameData.Get<RuntimePlayerSkinsScriptable>().Data;

    bool IsOwned => skinId is null || PlayerSkins.GetUnlockedSkinById(skinId) is not null;

    public override void UpdateContent(SkinItemData itemData)
    {
        Context.cellSkins[itemData] = this;
        (item, settingsSkinData) = (itemData, GameData.Get<SettingsSkinsScriptable>().Data.GetSkinById(itemData.skinId));
        FillView(fillIcon: true);
    }

    public void OnClick()
    {
        if (settingsSkinData is { } skin && hasRequirements && IsActiveNotification)
        {
            NotificationHelper.MarkAsSeen(skin.id, SkinsMenu.ADVISE_NEW_SKIN_ITEM_KEY);
            SetNotifyObj(false);
            item.skinsMenu.UpdateSpecificTab(skin.subType);
        }

        item.skinsMenu.PreviewSkin(skinId);
    }

    public void SetPreviewing(bool isPreviewed) => card.PreviewFrame.SetActive(isPreviewed);

    public void SetNotifyObj(bool isNew) => card.NewBadge.SetActive(isNew);

    /// <summary>Updates the cell. The texts change immediately, and the picture as soon as it is loaded.</summary>
    public void FillView(bool fillIcon)
    {
        var reason = GetLockReason();
        hasRequirements = reason is null;
        costData = IsOwned || !hasRequirements ? null : FindPrice();
        var name = settingsSkinData is { } skin ? GetSkinName(skin) : DecorationTexts.GetText("basic_look");
        card.NameText.Content = costData is null ? name
            : $"{name}<br>{HelperConvertAndFormat.GetTextIcon(costData.currencySubType)} {HelperConvertAndFormat.FormatNumber(costData.price)}";
        card.SetLockReason(reason);
        card.ShowNetWorth(settingsSkinData is null ? ""
            : string.Format(FORMAT_TEXTMESH_ICON_VALUE,
                HelperConvertAndFormat.GetIndexIcon(nameof(EnumIcons.NET_WORTH)), HelperConvertAndFormat.FormatNumber(settingsSkinData.networth)));
        SetNotifyObj(hasRequirements && settingsSkinData is not null
            && NotificationHelper.CheckNotificationIsNew(settingsSkinData.id, SkinsMenu.ADVISE_NEW_SKIN_ITEM_KEY, addIfNew: false));
        if (fillIcon)
            FillIcon().Forget();
        var isApplied = PlayerSkins.IsSkinApplied(item.skinType, item.skinPlacement, skinId);
        card.AppliedMark.SetActive(isApplied);
        SetPreviewing(item.skinsMenu.previewSkinId == skinId);
    }

    static string GetSkinName(SettingsSkinData skin) =>
        skin.gameProductId.Length > 0 ? StringTables.Get(TextTables.Store, $"product_{skin.gameProductId}") : DecorationTexts.GetText(skin.id);

    /// <summary>Returns the text that says why the skin is locked, or null. If there are several reasons, the required player level comes first.</summary>
    string? GetLockReason()
    {
        if (IsOwned || settingsSkinData is not { } skin)
            return null;
        if (PlayerStatusData.GetSpecificRequirement(skin.requirements, RequirementsType.LEVEL) is { } level
            && !GameData.PlayerStatus.CheckRequirement(level))
            return PlayerStatusData.GetRequirementText(level);
        if (PlayerStatusData.GetOneOfSpecificRequirement(skin.requirements, SkinsMenu.requirementsType) is { } requirement)
            return string.IsNullOrEmpty(requirement.value) || requirement.value.Equals(EMPTY_REQUEIREMENT_VALUE_KEY, StringComparison.OrdinalIgnoreCase)
                ? GetDefaultReason(requirement.requirementSubType)
                : requirement.requirementSubType == RequirementsType.SEASON_PASS
                    && int.TryParse(requirement.value, CultureInfo.InvariantCulture, out var season)
                    ? TextFormat.FillPlaceholders(StringTables.Get(TextTables.Skins, DEFAULT_SPECIFIC_SEASON_PASS_FORMAT), season)
                : StringTables.Get(TextTables.Skins, requirement.value);

        return skin.gameProductId.Length == 0 ? GetDefaultReason(RequirementsType.LOCKED) : null;

        static string GetDefaultReason(RequirementsType type) =>
            StringTables.Get(TextTables.Skins, string.Format(DEFAULT_REQUIREMENT_FORMAT, type.ToString().ToLowerInvariant()));
    }

    public CostData? FindPrice() =>
        GameData.StoreSettings.storeData.GetProductByID(settingsSkinData!.gameProductId) is { } product
            ? Currencies.CreateCost(product.productCostType, product.pricing.cost) : null;

    async Task FillIcon()
    {
        var loadedItem = item;
        var previousIcon = addressableHandleItemIcon;
        card.Picture.Picture = loadedItem.skinId is null ? loadedItem.defaultIcon : null;
        addressableHandleItemIcon = null;
        HelperCity.ReleaseIcon(previousIcon);
        if (loadedItem.skinId is not { } id)
            return;

        var icon = await HelperCity.LoadBuildingIcon(id, card.Picture);
        if (IsDestroyed || loadedItem != item)
            HelperCity.ReleaseIcon(icon);
        else
            addressableHandleItemIcon = icon;
    }

    public void UnloadIcon() => addressableHandleItemIcon = HelperCity.ReleaseIcon(addressableHandleItemIcon);

    protected override void OnDestroyed() => UnloadIcon();
}
