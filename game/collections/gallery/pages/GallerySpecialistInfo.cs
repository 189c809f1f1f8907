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
    bool hideInfo, shouldShow;

    static SettingsGalleryData GallerySettings => GameData.Get<SettingsGalleryScriptable>().Data;

    static GalleryData? PlayerGallery => GameData.Galleries.playerGalleryData;

    protected override void OnEnabled()
    {
        UpdateNotification();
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

    public void UpdateNotification()
    {
        if (PlayerGallery is not { } gallery)
            return;
        shouldShow = gallery.CheckItemWithMoreNetworth(GameData.Inventory, out _);
        notificationGroups.ForEach(group => group.SetActive(shouldShow));
    }

    public void FillView()
    {
        FillRarityMultipliers();
        FillCollectionMultiplier();
        FillBig5Multiplier();
        infoHolder.SetActive(!hideInfo);
        infoButton.SetActive(!hideInfo || shouldShow);
    }

    public void FillRarityMultipliers()
    {
        hideInfo = true;
        foreach (var (rarity, label) in rarityMultiplierTexts)
        {
            var multiplier = GallerySettings.GetMultiplierForRarity(rarity);
            label.Content = HelperConvertAndFormat.FormatPercent((multiplier > 1 ? "+" : "") + HelperGallery.FormatBonusPercentage(multiplier));
            label.Style = label.Style with { Colour = multiplier > 1 ? positiveBonusColor : neutralBonusColor };
            hideInfo &= multiplier == 1;
        }
    }

    public void FillCollectionMultiplier() => Fill(collectionMultiplierText, BONUS_DESCRIPTION, GallerySettings.networthMultipliers.collection);

    public void FillBig5Multiplier() => Fill(big5MultiplierText, BIG5_DESCRIPTION, GallerySettings.networthMultipliers.big5);

    void Fill(Text text, string key, float multiplier)
    {
        text.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Gallery, key), multiplier);
        hideInfo &= multiplier == 1;
    }

    public void TogglePage()
    {
        if (thisPage.isPageEnabled)
            thisPage.DoPageClose();
        else
            thisPage.DoPageOpen();
    }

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

    void Refresh()
    {
        UpdateNotification();
        if (!hideInfo || shouldShow)
            return;

        infoButton.SetActive(false);
        if (thisPage.isPageEnabled)
            TogglePage();
    }

    /// <summary>Updates the panel's height after its content has changed.</summary>
    public IEnumerator RefreshVerticalGroup() => HelperCore.RefreshGroup(contentVerticalGroup);
}
