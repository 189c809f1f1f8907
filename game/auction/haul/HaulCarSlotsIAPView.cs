namespace Vantor.UI;

/// <summary>The popup that offers more slots on the car. The player can rent or buy a trailer, which the code calls a "bucket", or buy a larger car.</summary>
public partial class HaulCarSlotsIAPView : Component
{
    public const string PageName = "IN_POPUP_CAR_SLOTS_IAP";

    const string TITLE_PERTINENT_BUCKET_KEY = "pop_up_car_bucket_pertinent_header",
        DESCRIPTION_PERTINENT_BUCKET_KEY = "pop_up_car_bucket_pertinent_description",
        TITLE_RENT_USES_BUCKET_KEY = "pop_up_car_bucket_rent_uses_header", RENT_USES_BUCKET_BUTTON_KEY = "rent_uses_bucket_buy",
        TITLE_RENT_TIME_BUCKET_KEY = "pop_up_car_bucket_rent_time_header",
        TITLE_MONSTER_KEY = "pop_up_monstertruck_header", DESCRIPTION_MONSTER_KEY = "pop_up_monstertruck_description";

    // the initial and the highest number of item slots that the offer of a larger car shows if the player's data doesn't contain that car
    const int DefaultTruckSlots = 12, DefaultTruckMaxSlots = 20;

    public AddressableScriptableReference<SettingsHaulScriptable> haulConfigScriptable = new();
    public AddressableScriptableReference<RuntimeAdsStateScriptable> adsStateScriptable = new();
    public AddressableScriptableReference<RuntimePlayerHaulShopScriptable> playerHaulShopScriptable = new();

    public Offer permanentBucketOffer = null!, rentForUsesOffer = null!, rentForTimeOffer = null!, largerCarOffer = null!;
    public AdButton rentForUsesButton = null!;
    public GameProductBuyButton buyBucketButton = null!, rentBucketButton = null!, buyLargerCarButton = null!;

    public Text title = null!;

    /// <summary>The note about a larger car that the player can buy in the city.</summary>
    public Text carDealerNoteText = null!;

    SettingsHaulData Settings => haulConfigScriptable.Value.Data;

    PlayerHaulShopData Shop => playerHaulShopScriptable.Value.Data;

    /// <summary>The title of the popup. It names the trailer if a trailer is offered, and otherwise the larger car.</summary>
    public static LocalizedText PopupTitle =>
        new(TextTables.Haul, GameData.Get<RuntimePlayerHaulShopScriptable>().Data.HasTrailerOffer ? "add_trailer" : "larger_car");

    static string BuyLabel => StringTables.Get(TextTables.HaulShop, "buy");

    static HaulView? Haul => World.Current.Scenes.Find<HaulView>();

    static string GetText(string key, params object?[] arguments) => TextFormat.FillPlaceholders(StringTables.Get(TextTables.Haul, key), arguments);

    public void FillView()
    {
        title.Localize(PopupTitle);
        FillBucketOffers();
        FillTruckOffer();
        FillDealerNote();
    }

    /// <summary>Fills the note about a larger car that the car dealer in the city sells. Hides the note if there is no such car.</summary>
    void FillDealerNote()
    {
        var car = HelperCity.IsBuildingAvailable(BuildingType.HAULSHOP) ? Shop.FindLargerCar(GameData.PlayerStatus) : null;
        carDealerNoteText.Object.SetActive(car is not null);
        if (car is not null)
            carDealerNoteText.Content = GetText("dealer_has_larger", car.CarName, car.initialSlots + HaulShopExtensions.ExtraSlotsFromCarDealerBuilding,
                $"{HelperConvertAndFormat.GetTextIcon(CurrencyType.SC)} {HelperConvertAndFormat.FormatNumber(car.unlockCost!.price)}");
    }

    public void FillBucketOffers()
    {
        foreach (var offer in (ReadOnlySpan<Offer>)[permanentBucketOffer, rentForUsesOffer, rentForTimeOffer])
            offer.group.SetActive(false);
        if (Shop.boughtCarBucket)
            return;

        FillPertinentBucket();
        FillRentByUseBucket();
        FillRentByTimeBucket();
    }

    void FillPertinentBucket()
    {
        if (!Settings.showCarBucketOffer)
            return;

        buyBucketButton.SetProduct(Settings.carBucketGameProductId, OnBuySuccess, "", BuyLabel);
        permanentBucketOffer.Show(GetText(TITLE_PERTINENT_BUCKET_KEY, Settings.carBucketSlots),
            GetText(DESCRIPTION_PERTINENT_BUCKET_KEY), Settings.carBucketSlots);
    }

    void FillRentByUseBucket()
    {
        if (!Settings.showCarBucketRentAdsOffer || Shop.HasRentedTrailer
            || !adsStateScriptable.Value.Data.CanWatchAd(Settings.rentBucketAdLocation))
            return;

        rentForUsesOffer.Show(GetText(TITLE_RENT_USES_BUCKET_KEY, Settings.rentBucketSlots, Settings.rentBucketUses), "", Settings.rentBucketSlots);
        rentForUsesButton.FillAdButton(ad => RentAdWatchCompleted(ad).Forget(), Settings.rentBucketAdLocation,
            GetText(RENT_USES_BUCKET_BUTTON_KEY, Settings.rentBucketUses));
    }

    void FillRentByTimeBucket()
    {
        if (Settings.showCarBucketOffer || !Settings.showTimeBasedCarBucketOffer || Shop.HasRentedTrailer)
            return;

        rentBucketButton.SetProduct(Settings.timedCarBucketGameProductId, OnBuySuccess, "", BuyLabel);
        var duration = HelperConvertAndFormat.TimeSpanToTimeText(TimeSpan.FromMinutes(Settings.timedCarBucketDurationInMinutes));
        rentForTimeOffer.Show(GetText(TITLE_RENT_TIME_BUCKET_KEY, Settings.timedCarBucketSlots, duration), "", Settings.timedCarBucketSlots);
    }

    public void FillTruckOffer()
    {
        var truck = Shop.GetCar(Settings.monsterTruckOfferCarId);
        largerCarOffer.group.SetActive(false);
        if (!Settings.showMonsterTruckOffer || truck is { hasPurchased: true })
            return;

        var (slots, maximum) = truck?.settingsCarData is { } settings ? (settings.initialSlots, settings.maxSlots) : (DefaultTruckSlots, DefaultTruckMaxSlots);
        buyLargerCarButton.SetProduct(Settings.monsterTruckOfferGameProductId, OnBuyMonsterTruck, "", BuyLabel);
        largerCarOffer.Show(GetText(TITLE_MONSTER_KEY, slots, maximum), GetText(DESCRIPTION_MONSTER_KEY, slots), slots);
    }

    /// <summary>Called when the player has bought a trailer.</summary>
    public void OnBuySuccess()
    {
        Close();
        Haul?.OnBuyCarBucket(Shop.TrailerItemSlotCount);
    }

    public void OnBuyMonsterTruck()
    {
        Close();
        Haul?.OnBuyNewCar(Settings.monsterTruckOfferCarId).Forget();
    }

    public async Task RentAdWatchCompleted(OnShowAdEnd adEnd)
    {
        if (!adEnd.isWatchedUntilEnd)
            return;

        await Shop.RentCarBucket();
        Haul?.OnBuyCarBucket(Shop.TrailerItemSlotCount);
        Close();
    }

    static void Close() => Send(new TriggerClosePopup());

    /// <summary>A card that shows one offer of additional slots for the player's car.</summary>
    public sealed class Offer
    {
        public SceneObject group = null!;
        public Text title = null!, description = null!, slots = null!;

        internal void Show(string title, string description, int slots)
        {
            group.SetActive(true);
            this.title.Content = title;
            this.description.Content = description;
            this.slots.Content = $"<sprite=6> {slots}";
        }
    }
}
