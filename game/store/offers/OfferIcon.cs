namespace Vantor.UI;

/// <summary>Button on the city's page that opens an offer. The offer can also open by itself some time after the start, but not too often.</summary>
public sealed class OfferIcon : Component
{
    static readonly string[] pictures =
    [
        "ware_starter_bundle", "ware_hc_pack_2", "ware_sc_pack_2", "ware_energy_pack_2", "material_gear", "red_roadster", "royal_crown", "ware_car_bucket",
        "ware_builder_bundle", "ware_box_gold", "ware_monster_truck", "lake_motorboat",
        "barnstormer_biplane", "ware_power_up_bundle", "ware_sc_hc", "ware_sc_hc_energy",
    ];

    public GroupTransition transition = null!;
    public Text timeLeft = null!;

    StoreRequirements requirements = null!;
    BannersSeen seen = null!;
    bool opensByItself, hadEnded;
    float delay;
    int shownMinutes = -1;

    public OfferBannerData Offer { get; private set; } = null!;

    /// <summary>True while the offer's rules allow it.</summary>
    public bool IsValid { get; private set; }

    public static OfferIcon Build(SceneObject row, OfferBannerData offer, GroupData group, PlayerStoreData store, Action<OfferIcon> open)
    {
        OfferIcon icon = null!;
        var (button, picture, timeLeft) = row.TemporaryButton(offer.id, new(Texts.Store, $"offer_{offer.id}_word"), () => open(icon));
        picture.Picture = Icons.Portrait(pictures[(int)offer.offerHomeIconConfig.iconStyle]);
        return icon = button.Object.Add<OfferIcon>(one =>
        {
            (one.Offer, one.timeLeft) = (offer, timeLeft);
            one.requirements = CreateRules(group, store);
            one.transition = button.Object.AddScaleTransition();
            one.PlanOpening(store.RegisterSeenBannerData(group.groupId));
        });
    }

    /// <summary>Creates the rules of an offer. An offer that has ended comes back only when its group is reset.</summary>
    public static StoreRequirements CreateRules(GroupData group, PlayerStoreData store) =>
        new(group.showWhen, group.hideWhen, store.RegisterGroupAvailability(group), needsPayments: true) { Resettable = group, StaysHiddenAfterEnd = true };

    void PlanOpening(BannersSeen seen)
    {
        this.seen = seen;
        var banner = Offer.offerBannerConfig;
        opensByItself = banner.enabled && seen.amountSeen <= banner.maxAutoShowRepetition;
        var sinceLast = seen.lastSeenDate is { } last
            ? (last.AddMinutes(banner.delayBetweenAutoShowOpeningsInMinutes) - GameTimeController.GetServerCurrentTime()).TotalSeconds : 0;
        delay = banner.delayToShowOnStartInSeconds + MathF.Max(0, (float)sinceLast);
    }

    /// <summary>Checks the offer's rules and updates the button.</summary>
    /// <param name="isInView">False if more important offers already take all the places.</param>
    public void Refresh(bool isInView)
    {
        IsValid = requirements.Check();
        var hasEnded = requirements.Window?.endDate is not null;
        // a purchase in the store can end the offer, too
        if (hasEnded)
            OfferQueue.Current.Remove(Offer);
        if (hadEnded && !hasEnded)
        {
            // the offer has been reset, and may open by itself again
            (seen.amountSeen, seen.lastSeenDate) = (0, null);
            PlanOpening(seen);
        }
        hadEnded = hasEnded;
        transition.DoTween(IsValid && isInView);
        ShowTimeLeft();
    }

    void ShowTimeLeft()
    {
        var left = requirements.GetEnd() - StoreCustomer.Current.Now;
        var minutes = (int)(left?.TotalMinutes ?? -1);
        if (minutes == shownMinutes)
            return;
        shownMinutes = minutes;
        timeLeft.ShowLargestUnit(left);
    }

    /// <summary>Prevents the offer from opening by itself, because the player has already opened it.</summary>
    public void CancelOpening() => opensByItself = false;

    protected override void OnStep()
    {
        if (!opensByItself || (delay -= World.Time.Delta) > 0 || !IsValid || !transition.hasEntered
            || !DataContainers.Get<RuntimePlayerConfigsScriptable>().Data.enabledStartOfSessionPopups)
            return;
        opensByItself = false;
        if (OfferQueue.Current.AutoOfferCount >= DataContainers.Get<SettingsIAPStoreScriptable>().Data.storeData.autoOfferLimit)
            return;
        OfferQueue.Current.Add(Offer);
    }
}
