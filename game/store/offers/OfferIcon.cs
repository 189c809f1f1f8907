namespace Vantor.UI;

/// <summary>A button on the city's page that opens an offer.
/// The offer can also open by itself some time after the start of the game, but not too often.</summary>
public sealed class OfferIcon : Component
{
    /// <summary>The pictures of the buttons. The index is the icon style in the offer's settings.</summary>
    static readonly string[] pictureNames =
    [
        "ware_starter_bundle", "ware_hc_pack_2", "ware_sc_pack_2", "ware_energy_pack_2", "material_gear", "red_roadster", "royal_crown", "ware_car_bucket",
        "ware_builder_bundle", "ware_box_gold", "ware_monster_truck", "lake_motorboat",
        "barnstormer_biplane", "ware_power_up_bundle", "ware_sc_hc", "ware_sc_hc_energy",
    ];

    public GroupTransition transition = null!;
    public Text timeLeftText = null!;

    StoreRequirements requirements = null!;

    /// <summary>How often the offer has opened by itself, and when it did so last.</summary>
    BannersSeen openingRecord = null!;

    /// <summary>True until the offer has opened by itself, if it may do so.</summary>
    bool opensByItself;

    /// <summary>The seconds until the offer may open by itself.</summary>
    float openingDelay;

    /// <summary>True if the offer had ended when the button was last updated.</summary>
    bool hadOfferEnded;
    int shownSeconds;

    public OfferBannerData Offer { get; private set; } = null!;

    /// <summary>True while the offer is available. Rules in the store's settings decide this.</summary>
    public bool IsOfferAvailable { get; private set; }

    /// <summary>Adds a button with the offer's picture, its name and the time left.</summary>
    /// <param name="group">The group of products to which the offer belongs. Its rules decide when the offer is available.</param>
    public static OfferIcon AddOfferButton(SceneObject parent, OfferBannerData offer, GroupData group, PlayerStoreData store, Action<OfferIcon> onClick)
    {
        // the button's action needs the icon, which is only created after the button
        OfferIcon icon = null!;
        var label = new LocalizedText(TextTables.Store, $"offer_{offer.id}_word");
        var (button, picture, timeLeftText) = parent.AddTemporaryOfferButton(offer.id, label, action: () => onClick(icon));
        var pictureName = pictureNames[(int)offer.offerHomeIconConfig.iconStyle];
        picture.Picture = Icons.GetModelPicture(pictureName);

        icon = button.Object.Add<OfferIcon>(created =>
        {
            created.Offer = offer;
            created.timeLeftText = timeLeftText;
            created.requirements = CreateOfferRules(group, store);
            created.transition = button.Object.AddScaleTransition();
            created.openingRecord = StoreOfferQueue.GetOpeningRecord(offer);
            created.ScheduleOpening();
        });
        return icon;
    }

    /// <summary>
    /// Creates the rules that decide whether an offer is available. An offer that has ended comes back only when its group of products is reset.
    /// </summary>
    public static StoreRequirements CreateOfferRules(GroupData group, PlayerStoreData store) =>
        new(group.showWhen, group.hideWhen, store.RegisterGroupAvailability(group), needsPayments: true)
        {
            ProductGroup = group,
            StaysHiddenAfterEnd = true,
        };

    /// <summary>Decides whether the offer will open by itself, and after how many seconds.</summary>
    void ScheduleOpening()
    {
        var settings = Offer.offerBannerConfig;
        var hasOpenedTooOften = openingRecord.amountSeen > settings.maxAutoShowRepetition;
        opensByItself = settings.enabled && !hasOpenedTooOften;

        openingDelay = settings.delayToShowOnStartInSeconds;
        if (openingRecord.lastSeenDate is not { } lastOpening)
            return;

        // waits longer if the offer has opened by itself only a short time ago
        var earliestOpening = lastOpening.AddMinutes(settings.delayBetweenAutoShowOpeningsInMinutes);
        var secondsToWait = (float)(earliestOpening - GameTimeController.GetServerCurrentTime()).TotalSeconds;
        openingDelay += MathF.Max(0, secondsToWait);
    }

    /// <summary>Checks the offer's rules and updates the button.</summary>
    /// <param name="isInView">False if there is no space for the button, because more important offers are shown.</param>
    public void UpdateButton(bool isInView)
    {
        IsOfferAvailable = requirements.CheckAvailability();
        UpdateAutomaticOpening(requirements.HasEnded);
        transition.DoTween(IsOfferAvailable && isInView);
        timeLeftText.ShowTimeLeft(requirements.GetEndDate() - StoreCustomer.Current.Now, ref shownSeconds);
    }

    /// <summary>Prevents an offer that has ended from opening by itself. When the offer begins again, it may open by itself again.</summary>
    void UpdateAutomaticOpening(bool hasOfferEnded)
    {
        if (hasOfferEnded)
            StoreOfferQueue.Current.RemoveOffer(Offer);
        else if (hadOfferEnded)
            ForgetOpenings();
        hadOfferEnded = hasOfferEnded;
    }

    /// <summary>Schedules the automatic opening as if the offer had never opened by itself.</summary>
    void ForgetOpenings()
    {
        openingRecord.amountSeen = 0;
        openingRecord.lastSeenDate = null;
        ScheduleOpening();
    }

    /// <summary>Prevents the offer from opening by itself, because the player has already opened it.</summary>
    public void CancelAutomaticOpening() => opensByItself = false;

    /// <summary>Lets the offer open by itself after its delay, unless enough offers have done so since the start of the game.</summary>
    protected override void OnStep()
    {
        if (!opensByItself)
            return;

        openingDelay -= World.Time.DeltaSeconds;
        var isButtonVisible = IsOfferAvailable && transition.hasEntered;
        var areOffersAllowed = GameData.PlayerConfigs.enabledStartOfSessionPopups;
        if (openingDelay > 0 || !isButtonVisible || !areOffersAllowed)
            return;

        opensByItself = false;
        var canOpenAnotherOffer = StoreOfferQueue.Current.OfferCountThisSession < GameData.StoreSettings.storeData.autoOfferLimit;
        if (canOpenAnotherOffer)
            StoreOfferQueue.Current.AddOffer(Offer);
    }
}
