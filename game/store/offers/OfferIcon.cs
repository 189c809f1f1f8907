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
    BannersSeen openings = null!;

    /// <summary>True until the offer has opened by itself, if it may do so.</summary>
    bool opensByItself;

    /// <summary>The seconds until the offer may open by itself.</summary>
    float openingDelay;
    bool hadOfferEnded;
    int shownSeconds;

    public OfferBannerData Offer { get; private set; } = null!;

    /// <summary>True while the offer is available. Rules in the store's settings decide this.</summary>
    public bool IsOfferAvailable { get; private set; }

    public static OfferIcon AddOfferButton(SceneObject parent, OfferBannerData offer, GroupData group, PlayerStoreData store, Action<OfferIcon> onClick)
    {
        // the button's action needs the icon, which is only created after the button
        OfferIcon icon = null!;
        var label = new LocalizedText(TextTables.Store, $"offer_{offer.id}_word");
        var (button, picture, timeLeft) = parent.AddTemporaryOfferButton(offer.id, label, () => onClick(icon));
        picture.Picture = Icons.GetPortrait(pictureNames[(int)offer.offerHomeIconConfig.iconStyle]);

        icon = button.Object.Add<OfferIcon>(created =>
        {
            created.Offer = offer;
            created.timeLeftText = timeLeft;
            created.requirements = CreateOfferRules(group, store);
            created.transition = button.Object.AddScaleTransition();
            created.openings = store.RegisterSeenBannerData(group.groupId);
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
            ResettableGroup = group,
            StaysHiddenAfterEnd = true,
        };

    /// <summary>Decides whether the offer will open by itself, and after how many seconds.</summary>
    void ScheduleOpening()
    {
        var banner = Offer.offerBannerConfig;
        opensByItself = banner.enabled && openings.amountSeen <= banner.maxAutoShowRepetition;

        openingDelay = banner.delayToShowOnStartInSeconds;
        if (openings.lastSeenDate is not { } lastOpening)
            return;

        // some time must pass after the last opening
        var earliestOpening = lastOpening.AddMinutes(banner.delayBetweenAutoShowOpeningsInMinutes);
        var secondsToWait = (float)(earliestOpening - GameTimeController.GetServerCurrentTime()).TotalSeconds;
        openingDelay += MathF.Max(0, secondsToWait);
    }

    /// <summary>Checks the offer's rules and updates the button.</summary>
    /// <param name="isInView">False if there is no space for the button, because more important offers are shown.</param>
    public void UpdateButton(bool isInView)
    {
        IsOfferAvailable = requirements.CheckAvailability();
        var hasEnded = requirements.Availability?.endDate is not null;

        // removes the offer from the queue if the offer has ended, for example after a purchase in the store
        if (hasEnded)
            StoreOfferQueue.Current.RemoveOffer(Offer);

        var isAvailableAgain = hadOfferEnded && !hasEnded;
        if (isAvailableAgain)
        {
            // the offer is available again after its end, so it may also open by itself again
            openings.amountSeen = 0;
            openings.lastSeenDate = null;
            ScheduleOpening();
        }

        hadOfferEnded = hasEnded;
        transition.DoTween(IsOfferAvailable && isInView);
        timeLeftText.ShowTimeLeft(requirements.GetEndDate() - StoreCustomer.Current.Now, ref shownSeconds);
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
        if (openingDelay > 0 || !isButtonVisible || !GameData.PlayerConfigs.enabledStartOfSessionPopups)
            return;

        opensByItself = false;
        var canOpenAnotherOffer = StoreOfferQueue.Current.OfferCountThisSession < GameData.StoreSettings.storeData.autoOfferLimit;
        if (canOpenAnotherOffer)
            StoreOfferQueue.Current.AddOffer(Offer);
    }
}
