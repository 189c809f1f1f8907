namespace Vantor;

/// <summary>Shows the items of a pin's scavenge hunt and the reward for finding all of them.</summary>
public class ComponentPreAuctionScavengeHuntView : Component
{
    public PreAuctionCollectionItemView[] itemsIcons = [];
    public SceneObject cantCollectNote = null!, collectedNote = null!;
    public ButtonUI collectButton = null!;
    public AdButton collectWithAdButton = null!;
    public RewardsGridView rewardsGridView = null!;
    public SceneObject thisVisual = null!;

    readonly Listeners listeners = new();
    string currentPinId = "";

    static PlayerMapPinServerData Pins => DataContainers.Get<RuntimePlayerMapPinsServerDataScriptable>().Data;

    protected override void OnEnabled() => listeners.Add<TriggerItemInfoRequest>(static request =>
        DataContainers.Get<RuntimePlayerMapGameplaysPinsScriptable>().Data.itemInfoView
            ?.FillView(request.runtimeItemData, useFullPrice: true, onClose: request.onCloseCallback));

    protected override void OnDisabled() => listeners.RemoveAll();

    public void Fill(string pinId)
    {
        currentPinId = pinId;
        var map = DataContainers.Get<RuntimePlayerMapGameplaysPinsScriptable>().Data;
        map.selectedPin?.SetScavengeNotification();
        map.selectedPin?.SetCompletedCheck();
        var hunt = DataContainers.Get<SettingsMapGameplayPinsScriptable>().Data.GetGameplayPinDataById(pinId)?.scavengeHunt;
        var pool = hunt is { id.Length: > 0 } ? DataContainers.Get<DatabaseAuctionPoolsScriptable>().GetPoolById(hunt.id) : null;
        if (hunt is { id.Length: > 0 } && pool is null)
            Log.Error($"Scavenge hunt pool {hunt.id} not found");
        SetVisualState(pool is not null);
        if (pool is null)
            return;
        bool[] collected = [.. pool.items.Select(static item => DataContainers.Get<RuntimeCatalogScriptable>().Data.HasDiscoveredItem(item.itemConfigId))];
        FillButtons(hunt!, collected.All(static one => one), Pins.GetMapPinStateData(pinId)?.hasCollectedScavenge == true);
        for (var index = 0; index < itemsIcons.Length; index++)
        {
            var isUsed = index < collected.Length;
            itemsIcons[index].Object.SetActive(isUsed);
            if (!isUsed)
                continue;
            itemsIcons[index].ConfigureItem(BasePreAuctionView.CreateItem(pool.items[index].itemConfigId), collected[index], increaseDrop: false);
            itemsIcons[index].SetShowInfoButton(true);
        }
    }

    void FillButtons(ScavengeHuntData hunt, bool hasAllItems, bool isPaid)
    {
        rewardsGridView.FillRewards([.. hunt.rewards]);
        collectedNote.SetActive(isPaid);
        cantCollectNote.SetActive(!isPaid && !hasAllItems);
        collectButton.Object.SetActive(!isPaid && hasAllItems);
        collectWithAdButton.Object.SetActive(false);
        if (isPaid || !hasAllItems)
            return;
        collectButton.SetAction(() => Collect(watchedAd: false).Forget());
        collectWithAdButton.FillAdButton(_ => Collect(watchedAd: true).Forget());
        collectWithAdButton.ShowIfAvailable();
    }

    async Task Collect(bool watchedAd)
    {
        SetButtons(false);
        try
        {
            await Pins.CollectScavengeHunt(currentPinId, watchedAd);
        }
        finally
        {
            SetButtons(true);
            Fill(currentPinId);
        }
    }

    void SetButtons(bool areOn)
    {
        collectButton.SetInteractable(areOn);
        collectWithAdButton.SetEnabledAdButton(areOn);
    }

    public void SetVisualState(bool shown) => thisVisual.SetActive(shown);

    public static ComponentPreAuctionScavengeHuntView Build(SceneObject body)
    {
        var home = body.Column(null, 6, new Insets(Theme.SpacingS, Theme.SpacingXS), "hunt");
        home.Add<BoxGraphic>(static shape => shape.Style = Theme.Well);
        return home.Add<ComponentPreAuctionScavengeHuntView>(hunt =>
        {
            hunt.thisVisual = home;
            home.Row(row =>
            {
                row.IconDisc("scavenge", Theme.BlueBelow, 26);
                row.Text(new LocalizedText(Texts.Map, "hunt"), Theme.CardName with { Size = 16, Align = TextAlign.Left, Wraps = false }).Object
                    .SetSize(grow: 1);
                hunt.rewardsGridView = row.RewardsLine();
            }, Theme.SpacingXS, name: "head").CentreChildren();
            var items = home.Row(null, Theme.SpacingXS, name: "finds").SetSize(height: 66).CentreChildren();
            items.Get<RowLayout>()!.Alignment = new(0.5f);
            hunt.itemsIcons = [.. Enumerable.Range(0, 6).Select(_ => PreAuctionCollectionItemView.Build(items, 62))];
            hunt.cantCollectNote = home.Text(new LocalizedText(Texts.Map, "hunt_missing"), Theme.Note with { Align = TextAlign.Centre }).Object;
            hunt.collectedNote = home.Row(static row =>
            {
                row.Icon("check_circle", 20);
                row.Text(new LocalizedText(Texts.Map, "hunt_collected"), Theme.Note);
            }, Theme.SpacingXS, name: "collected").CentreChildren();
            home.Row(row =>
            {
                hunt.collectButton = row.ActionButton(ButtonStyle.Buy, new LocalizedText(Texts.Map, "collect"));
                hunt.collectWithAdButton = row.AdButton("2x", AdLocations.ScavengeReward);
            }, name: "collect");
        });
    }
}
