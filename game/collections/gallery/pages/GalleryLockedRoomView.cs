namespace Vantor;

/// <summary>The page of a gallery room that isn't bought yet. It shows the price, or the building level that unlocks the room.</summary>
public partial class GalleryLockedRoomView : Component
{
    const string LOCALIZE_LEVEL_KEY = "level_amount";

    public LockedSlot lockedSlot = null!;
    public PurchasableSlot purchasableSlot = null!;
    public Action triggerUpgrade = static () => { };
    public List<Text> roomNameTexts = [];
    public GalleryView galleryView = null!;
    public Text? levelText;
    public SceneObject? levelUpButton;

    readonly Listeners listeners = new();
    readonly SingleTaskRunner purchase = new();

    static BuildingSaveData? GalleryBuilding => LoadGalleryPlayer.GetBuilding(BuildingType.GALLERY);

    protected override void OnCreated()
    {
        listeners.Add<TriggerChangePage>(change =>
        {
            if (change.pageState == GalleryPageNames.LockedRoom)
                OnEnterPage();
        }).Add<OnUpgradeBuilding>(_ => UpdateLevel());
        UpdateLevel();
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    void UpdateLevel()
    {
        if (GalleryBuilding?.GetBuildingData() is not { } building)
            return;

        levelText?.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Common, LOCALIZE_LEVEL_KEY), building.level);
        if (building.GetNextLevelBuilding() is null)
            levelUpButton?.SetActive(false);
    }

    public void OnEnterPage()
    {
        ResetPage();
        if (GalleryBuilding is not { } building || building.GetBuildingData() is not { } level)
            return;

        var room = GameData.Galleries.selectedGallery!.currentRoomNumber;
        if (level.GetBenefitValue(building.minorLevel, BenefitType.SLOTS) < room)
            lockedSlot.InitializeSlot(level.GetBuildingLocalizedName(), level.GetRequiredLevelForBenefit(BenefitType.SLOTS, room), OpenUpgrade);
        else if (GameData.Get<SettingsGalleryScriptable>().Data.GetRoom(room)?.price is { } price)
            purchasableSlot.InitializeSlot(price, () => BuyRoom().Forget(), canPurchase: true);
        roomNameTexts.ForEach(text => text.Content = HelperCore.GetLocalizedGalleryRoomName(room));
    }

    public void ResetPage()
    {
        lockedSlot.ShowSlot(false);
        purchasableSlot.ShowSlot(false);
    }

    public void OnExitPage() => ResetPage();

    public void OpenUpgrade() => triggerUpgrade();

    /// <summary>Buys the room that is shown. If that fails, the offer appears again.</summary>
    public Task BuyRoom() => purchase.RunUnlessBusy(async () =>
    {
        if (GalleryBuilding is not { } building)
            return;

        var isBought = false;
        try
        {
            await GameData.Galleries.BuyRoom(building);
            isBought = true;
            Send(new TriggerChangePage(GalleryPageNames.UnlockedRoom));
        }
        finally
        {
            if (!isBought && !IsDestroyed)
                purchasableSlot.ShowSlot(true);
        }
    });
}
