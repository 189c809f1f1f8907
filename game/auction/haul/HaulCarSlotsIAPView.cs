namespace Vantor.UI;

/// <summary>The popup that offers more slots on the car. The player can rent or buy a trailer, which the code calls a "bucket", or buy a larger car.</summary>
public partial class HaulCarSlotsIAPView : Component
{
    public const string PageName = "IN_POPUP_CAR_SLOTS_IAP";

    const string TITLE_PERTINENT_BUCKET_KEY = "pop_up_car_bucket_pertinent_header",
        DESCRIPTION_PERTINENT_BUCKET_KEY = "pop_up_car_bucket_pertinent_description",
        PermanentTrailerTitleKey = TITLE_PERTINENT_BUCKET_KEY, PermanentTrailerDescriptionKey = DESCRIPTION_PERTINENT_BUCKET_KEY,
        TITLE_RENT_USES_BUCKET_KEY = "pop_up_car_bucket_rent_uses_header", RENT_USES_BUCKET_BUTTON_KEY = "rent_uses_bucket_buy",
        TITLE_RENT_TIME_BUCKET_KEY = "pop_up_car_bucket_rent_time_header",
        TITLE_MONSTER_KEY = "pop_up_monstertruck_header", DESCRIPTION_MONSTER_KEY = "pop_up_monstertruck_description";

    // the initial and the highest number of item slots that the offer of a larger car shows if the player's data doesn't contain that car
    const int DefaultTruckSlots = 12, DefaultTruckMaxSlots = 20;

    public AddressableScriptableReference<SettingsHaulScriptable> haulConfigScriptable = new();
    public AddressableScriptableReference<RuntimeAdsStateScriptable> adsStateScriptable = new();
    public AddressableScriptableReference<RuntimePlayerHaulShopScriptable> playerHaulShopScriptable = new();

    public Offer permanentTrailerOffer = null!, rentForUsesOffer = null!, rentForTimeOffer = null!, largerCarOffer = null!;
    public AdButton rentForUsesButton = null!;
    public GameProductBuyButton buyTrailerButton = null!, rentForTimeButton = null!, buyLargerCarButton = null!;

    public Text title = null!;

    /// <summary>The note about a larger car that the player can buy in the city.</summary>
    public Text carDealerNoteText = null!;

    SettingsHaulData Settings => haulConfigScriptable.Value.Data;

    PlayerHaulShopData Shop => playerHaulShopScriptable.Value.Data;

    /// <summary>The title of the popup. It names the trailer if a trailer is offered, and otherwise the larger car.</summary>
    public static LocalizedText PopupTitle
    {
        get
        {
            var isTrailerOffered = GameData.Get<RuntimePlayerHaulShopScriptable>().Data.HasTrailerOffer;
            return new(TextTables.Haul, isTrailerOffered ? "add_trailer" : "larger_car");
        }
    }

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
        // the player's status decides which cars are already for sale
        var hasCarDealer = HelperCity.IsBuildingAvailable(BuildingType.HAULSHOP);
        var largerCar = hasCarDealer ? Shop.FindLargerCar(GameData.PlayerStatus) : null;
        carDealerNoteText.Object.SetActive(largerCar is not null);
        if (largerCar is null)
            return;

        var slots = largerCar.initialSlots + HaulShopExtensions.ExtraSlotsFromCarDealerBuilding;
        var price = HelperConvertAndFormat.FormatNumber(largerCar.unlockCost!.price);
        var coinIcon = HelperConvertAndFormat.GetTextIcon(CurrencyType.SC);
        carDealerNoteText.Content = GetText("dealer_has_larger", largerCar.CarName, slots, $"{coinIcon} {price}");
    }

    /// <summary>Shows the offers to buy or rent a trailer, which is also called a "bucket". There are none if the player has bought one.</summary>
    public void FillBucketOffers()
    {
        permanentTrailerOffer.group.SetActive(false);
        rentForUsesOffer.group.SetActive(false);
        rentForTimeOffer.group.SetActive(false);

        var hasBoughtTrailer = Shop.boughtCarBucket;
        if (hasBoughtTrailer)
            return;

        // a trailer that the player keeps, one for a number of hauls, and one for a limited time
        FillPertinentBucket();
        FillRentByUseBucket();
        FillRentByTimeBucket();
    }

    void FillPertinentBucket() => OfferPermanentTrailer();

    /// <summary>Offers a trailer, also called a "bucket", that the player keeps.</summary>
    void OfferPermanentTrailer()
    {
        if (!Settings.showCarBucketOffer)
            return;

        buyTrailerButton.SetProduct(Settings.carBucketGameProductId, OnBuySuccess, extraInfo: "", BuyLabel);
        var slots = Settings.carBucketSlots;
        var offerTitle = GetText(PermanentTrailerTitleKey, slots);
        permanentTrailerOffer.Show(offerTitle, GetText(PermanentTrailerDescriptionKey), slots);
    }

    /// <summary>Offers a trailer, also called a "bucket", for a number of hauls. The player pays by watching an ad.</summary>
    void FillRentByUseBucket()
    {
        if (!Settings.showCarBucketRentAdsOffer || Shop.HasRentedTrailer)
            return;

        if (!adsStateScriptable.Value.Data.CanWatchAd(Settings.rentBucketAdLocation))
            return;

        var slots = Settings.rentBucketSlots;
        var haulCount = Settings.rentBucketUses;
        var offerTitle = GetText(TITLE_RENT_USES_BUCKET_KEY, slots, haulCount);
        rentForUsesOffer.Show(offerTitle, description: "", slots);
        var buttonText = GetText(RENT_USES_BUCKET_BUTTON_KEY, haulCount);
        rentForUsesButton.FillAdButton(ad => RentAdWatchCompleted(ad).Forget(), Settings.rentBucketAdLocation, buttonText);
    }

    /// <summary>Offers a trailer, also called a "bucket", for a limited time. It isn't offered together with a trailer that the player keeps.</summary>
    void FillRentByTimeBucket()
    {
        var isOffered = Settings.showTimeBasedCarBucketOffer && !Settings.showCarBucketOffer;
        if (!isOffered || Shop.HasRentedTrailer)
            return;

        rentForTimeButton.SetProduct(Settings.timedCarBucketGameProductId, OnBuySuccess, extraInfo: "", BuyLabel);
        var slots = Settings.timedCarBucketSlots;
        var duration = TimeSpan.FromMinutes(Settings.timedCarBucketDurationInMinutes);
        var offerTitle = GetText(TITLE_RENT_TIME_BUCKET_KEY, slots, HelperConvertAndFormat.TimeSpanToTimeText(duration));
        rentForTimeOffer.Show(offerTitle, description: "", slots);
    }

    /// <summary>Offers the monster truck, unless the player has bought it.</summary>
    public void FillTruckOffer()
    {
        largerCarOffer.group.SetActive(false);
        var truck = Shop.GetCar(Settings.monsterTruckOfferCarId);
        var hasTruck = truck is { hasPurchased: true };
        if (hasTruck || !Settings.showMonsterTruckOffer)
            return;

        var truckSettings = truck?.settingsCarData;
        var slots = truckSettings?.initialSlots ?? DefaultTruckSlots;
        var maxSlots = truckSettings?.maxSlots ?? DefaultTruckMaxSlots;
        buyLargerCarButton.SetProduct(Settings.monsterTruckOfferGameProductId, OnBuyMonsterTruck, extraInfo: "", BuyLabel);
        var offerTitle = GetText(TITLE_MONSTER_KEY, slots, maxSlots);
        largerCarOffer.Show(offerTitle, GetText(DESCRIPTION_MONSTER_KEY, slots), slots);
    }

    /// <summary>Called when the player has bought a trailer.</summary>
    public void OnBuySuccess()
    {
        Close();
        ShowNewTrailer();
    }

    /// <summary>Shows the trailer and its slots on the page with the car.</summary>
    void ShowNewTrailer() => Haul?.OnBuyCarBucket(Shop.TrailerItemSlotCount);

    public void OnBuyMonsterTruck()
    {
        Close();
        Haul?.OnBuyNewCar(Settings.monsterTruckOfferCarId).Forget();
    }

    /// <summary>Called when the ad for a trailer has ended. Rents the trailer if the player has watched the whole ad.</summary>
    public async Task RentAdWatchCompleted(OnShowAdEnd adEnd)
    {
        if (!adEnd.isWatchedUntilEnd)
            return;

        await Shop.RentCarBucket();
        ShowNewTrailer();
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
            this.slots.Content = $"{HelperConvertAndFormat.GetTextIcon(EnumIcons.PLUS)} {slots}";
        }
    }
}
