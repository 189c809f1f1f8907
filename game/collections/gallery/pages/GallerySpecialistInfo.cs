namespace Vantor;

/// <summary>A character who explains which items get a higher net worth in the gallery, and who proposes better items from the storage.</summary>
public partial class GallerySpecialistInfo : Component
{
    const string BONUS_DESCRIPTION = "bonus_collection_description", BIG5_DESCRIPTION = "bonus_big5_description";

    public UIPage thisPage = null!;
    public Dictionary<Rarity, Text> rarityMultiplierTexts = [];
    public Text collectionMultiplierText = null!, big5MultiplierText = null!;
    public Colour neutralBonusColor = Theme.MutedBrown, positiveBonusColor = Theme.GreenEdge;
    public List<SceneObject> notificationGroups = [];
    public SceneObject contentVerticalGroup = null!;
    public UICharacter uiCharacter = null!;

    /// <summary>The list of the factors by which the gallery multiplies the net worth of items.</summary>
    public SceneObject infoHolder = null!;

    /// <summary>The button that opens the specialist's panel.</summary>
    public SceneObject infoButton = null!;

    readonly Listeners listeners = new();

    /// <summary>The opposite of <see cref="HasBonuses"/>.</summary>
    bool hideInfo;

    /// <summary>Value of <see cref="HasBetterItem"/>.</summary>
    bool shouldShow;

    /// <summary>True if some items have another net worth in the gallery than elsewhere.</summary>
    bool HasBonuses { get => !hideInfo; set => hideInfo = !value; }

    /// <summary>True if an item in the storage would raise the gallery's net worth.</summary>
    bool HasBetterItem { get => shouldShow; set => shouldShow = value; }

    static SettingsGalleryData GallerySettings => GameData.Get<SettingsGalleryScriptable>().Data;

    static GalleryData? PlayerGallery => GameData.Galleries.playerGalleryData;

    protected override void OnEnabled()
    {
        LookForBetterItem();
        uiCharacter.FillCharacter(CharacterType.DOZAVEVI, ExpressionType.NONE).Forget();
        listeners.Add<OnGallerySaved>(OnGallerySaved).Add<OnPlayerDataChanged>(_ => Refresh());
        FillView();
    }

    protected override void OnDisabled()
    {
        listeners.RemoveAll();

        // closes the panel, so that the player sees the room after editing it
        thisPage.SetPageOff();
    }

    /// <summary>Shows the badge and the proposal if the storage contains a better item.</summary>
    public void UpdateNotification()
    {
        if (PlayerGallery is not { } gallery)
            return;

        HasBetterItem = gallery.CheckItemWithMoreNetworth(GameData.Inventory, out _);
        notificationGroups.ForEach(group => group.SetActive(HasBetterItem));
    }

    void LookForBetterItem() => UpdateNotification();

    /// <summary>Shows the bonuses. If there are none, hides them, and also the button unless a better item is proposed.</summary>
    public void FillView()
    {
        FillRarityMultipliers();
        FillCollectionMultiplier();
        FillBig5Multiplier();

        HasBonuses = ChangesAnyNetworth();
        infoHolder.SetActive(HasBonuses);
        infoButton.SetActive(HasBonuses || HasBetterItem);
    }

    /// <summary>Returns whether any items have another net worth in the gallery than elsewhere.</summary>
    bool ChangesAnyNetworth()
    {
        var multipliers = GallerySettings.networthMultipliers;
        return multipliers.collection != 1
            || multipliers.big5 != 1
            || rarityMultiplierTexts.Keys.Any(static rarity => GallerySettings.GetMultiplierForRarity(rarity) != 1);
    }

    /// <summary>Shows the bonus of each rarity.</summary>
    public void FillRarityMultipliers()
    {
        foreach (var (rarity, label) in rarityMultiplierTexts)
            FillMultiplier(label, GallerySettings.GetMultiplierForRarity(rarity));
    }

    /// <summary>Shows the percentage that a factor adds to the net worth, such as "+10%". A bonus is green.</summary>
    void FillMultiplier(Text label, float multiplier)
    {
        var isBonus = multiplier > 1;
        var sign = isBonus ? "+" : "";
        label.Content = HelperConvertAndFormat.FormatPercent(sign + HelperGallery.FormatBonusPercentage(multiplier));
        label.Style = label.Style with { Colour = isBonus ? positiveBonusColor : neutralBonusColor };
    }

    public void FillCollectionMultiplier() => Fill(collectionMultiplierText, BONUS_DESCRIPTION, GallerySettings.networthMultipliers.collection);

    public void FillBig5Multiplier() => Fill(big5MultiplierText, BIG5_DESCRIPTION, GallerySettings.networthMultipliers.big5);

    static void Fill(Text text, string key, float multiplier) =>
        text.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Gallery, key), multiplier);

    public void TogglePage()
    {
        if (thisPage.isPageEnabled)
            thisPage.DoPageClose();
        else
            thisPage.DoPageOpen();
    }

    /// <summary>Proposes no more items that are in the storage now.</summary>
    public void DismissNotification()
    {
        PlayerGallery?.DismissItemWithMoreNetworth(GameData.Inventory);
        Refresh();
    }

    /// <summary>Dismisses the proposed items and closes the panel.</summary>
    public void DismissItemsAndClose()
    {
        DismissNotification();
        if (thisPage.isPageEnabled)
            TogglePage();
    }

    void OnGallerySaved(OnGallerySaved _) => Refresh();

    /// <summary>Looks for better items again. If there is nothing left to show, hides the button and closes the panel.</summary>
    void Refresh()
    {
        LookForBetterItem();
        if (HasBonuses || HasBetterItem)
            return;

        infoButton.SetActive(false);
        if (thisPage.isPageEnabled)
            TogglePage();
    }

    /// <summary>Updates the panel's height after its content has changed.</summary>
    public IEnumerator RefreshVerticalGroup() => HelperCore.RefreshGroup(contentVerticalGroup);
}
