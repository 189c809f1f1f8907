namespace Vantor.UI;

/// <summary>The way to an offer from the city's page. It may also open its offer by itself, some time after the start and not too often.</summary>
public sealed class OfferIcon : Component
{
    const float Size = 84;

    static readonly string[] pictures =
    [
        "ware_starter_bundle", "ware_hc_pack_2", "ware_sc_pack_2", "ware_energy_pack_2", "material_gear", "red_roadster", "royal_crown", "ware_car_bucket",
        "ware_builder_bundle", "ware_box_gold", "ware_monster_truck", "lake_motorboat", "barnstormer_biplane", "ware_power_up_bundle", "ware_sc_hc", "ware_sc_hc_energy",
    ];

    public GroupTransition transition = null!;
    public Text timeLeft = null!;

    StoreRequirements requirements = null!;
    BannersSeen seen = null!;
    bool waits;
    float delay;
    int shownMinutes = -1;

    public OfferBannerData Offer { get; private set; } = null!;

    /// <summary>Its rules allow it now.</summary>
    public bool IsOn { get; private set; }

    public static OfferIcon Build(SceneObject row, OfferBannerData offer, GroupData group, PlayerStoreData store, Action<OfferIcon> open)
    {
        OfferIcon icon = null!;
        var button = row.Pressable(Theme.ButtonOf(Style.Dark).Box with { Radius = 22 }, () => open(icon), offer.id, face =>
            face.Picture(Icons.Portrait(pictures[(int)offer.offerHomeIconConfig.iconStyle]), Size - 12).Object.Pinned(new(0.5f), new(Size - 12), new(0, 2))).Heard();
        button.Object.Sized(Size, Size);
        var clock = button.Object.Child("time").Pinned(new(0.5f, 0), new(Size + 4, 22), new(0, -10));
        clock.Painted(Theme.Pill);
        return icon = button.Object.Add<OfferIcon>(one =>
        {
            one.Offer = offer;
            one.timeLeft = clock.Text("", Theme.OnGlass with { Size = 13, MinSize = 9 });
            one.timeLeft.Object.Filling(2);
            clock.SetActive(false);
            one.requirements = Rules(group, store);
            one.transition = button.Object.Popping();
            one.Wait(store.RegisterSeenBannerData(group.groupId));
        });
    }

    /// <summary>An offer that has ended stays away until its group begins anew.</summary>
    public static StoreRequirements Rules(GroupData group, PlayerStoreData store) =>
        new(group.showWhen, group.hideWhen, store.RegisterGroupAvailability(group), needsPayments: true) { Resettable = group, EndsForGood = true };

    void Wait(BannersSeen seen)
    {
        this.seen = seen;
        var banner = Offer.offerBannerConfig;
        waits = banner.enabled && seen.amountSeen <= banner.maxAutoShowRepetition;
        var sinceLast = seen.lastSeenDate is { } last ? (last.AddMinutes(banner.delayBetweenAutoShowOpeningsInMinutes) - GameTimeController.GetServerCurrentTime()).TotalSeconds : 0;
        delay = banner.delayToShowOnStartInSeconds + MathF.Max(0, (float)sinceLast);
    }

    /// <summary>Looks at its rules.</summary>
    /// <param name="hasRoom">Only the most important offers are in view.</param>
    public void Refresh(bool hasRoom)
    {
        var hadEnded = requirements.Window?.endDate is not null;
        IsOn = requirements.Check();
        if (hadEnded && requirements.Window?.endDate is null)
        {
            // the offer begins anew, and may show itself again
            (seen.amountSeen, seen.lastSeenDate) = (0, null);
            Wait(seen);
        }
        transition.DoTween(IsOn && hasRoom);
        ShowTimeLeft();
    }

    void ShowTimeLeft()
    {
        var end = requirements.GetEnd();
        timeLeft.Object.Parent!.SetActive(end is not null);
        if (end is null || end - StoreCustomer.Current.Now is not { } left || (int)left.TotalMinutes == shownMinutes)
            return;
        shownMinutes = (int)left.TotalMinutes;
        timeLeft.Content = HelperConvertAndFormat.TimeSpanToTimeText(left) ?? "";
    }

    public DateTime? GetEnd() => requirements.GetEnd();

    /// <summary>Who has opened an offer himself isn't shown it again.</summary>
    public void StopWaiting() => waits = false;

    protected override void OnStep()
    {
        if (!waits || (delay -= World.Time.Delta) > 0 || !IsOn || !transition.hasEntered || !Containers.Get<RuntimePlayerConfigsScriptable>().Data.enabledStartOfSessionPopups)
            return;
        waits = false;
        if (OfferQueue.Now.AutoOfferCount >= Containers.Get<SettingsIAPStoreScriptable>().Data.storeData.autoOfferLimit)
            return;
        seen.amountSeen++;
        seen.lastSeenDate = GameTimeController.GetServerCurrentTime();
        OfferQueue.Now.Add(Offer);
    }
}
