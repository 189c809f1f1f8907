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
        listeners.Add<TriggerChangePage>(change => FillOpeningPage(change.pageState)).Add<OnUpgradeBuilding>(_ => UpdateLevel());
        UpdateLevel();
    }

    void FillOpeningPage(string openingPage)
    {
        if (openingPage == GalleryPageNames.LockedRoom)
            OnEnterPage();
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Shows the gallery's level, and hides the button for an upgrade once the highest level is reached.</summary>
    void UpdateLevel()
    {
        if (GalleryBuilding?.GetBuildingData() is not { } building)
            return;

        levelText?.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Common, LOCALIZE_LEVEL_KEY), building.level);
        if (building.GetNextLevelBuilding() is null)
            levelUpButton?.SetActive(false);
    }

    /// <summary>Offers the room for sale, or shows which level of the gallery unlocks it.</summary>
    public void OnEnterPage()
    {
        HideCards();
        if (GalleryBuilding is not { } building)
            return;
        if (building.GetBuildingData() is not { } level)
            return;

        var roomNumber = GameData.Galleries.selectedGallery!.currentRoomNumber;
        var unlockedRoomCount = level.GetBenefitValue(building.minorLevel, BenefitType.SLOTS);
        if (unlockedRoomCount < roomNumber)
        {
            var requiredLevel = level.GetRequiredLevelForBenefit(BenefitType.SLOTS, roomNumber);
            lockedSlot.InitializeSlot(level.GetBuildingLocalizedName(), requiredLevel, OpenUpgrade);
        }
        else
            OfferRoom(roomNumber);

        // both cards have the room's name as their title
        roomNameTexts.ForEach(text => text.Content = HelperCore.GetLocalizedGalleryRoomName(roomNumber));
    }

    void OfferRoom(int roomNumber)
    {
        var price = GameData.Get<SettingsGalleryScriptable>().Data.GetRoom(roomNumber)?.price;
        if (price is not null)
            purchasableSlot.InitializeSlot(price, () => BuyRoom().Forget(), canPurchase: true);
    }

    /// <summary>Hides both cards.</summary>
    public void ResetPage()
    {
        lockedSlot.ShowSlot(false);
        purchasableSlot.ShowSlot(false);
    }

    void HideCards() => ResetPage();

    public void OnExitPage() => HideCards();

    public void OpenUpgrade() => triggerUpgrade();

    /// <summary>Buys the room that is shown. If that fails, the offer appears again.</summary>
    public Task BuyRoom() => purchase.RunUnlessBusy(RequestPurchase);

    /// <summary>Buys the room, and then opens the page that celebrates this.</summary>
    async Task RequestPurchase()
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
            // the offer was hidden when the player tapped its price
            if (!isBought && !IsDestroyed)
                purchasableSlot.ShowSlot(true);
        }
    }
}
