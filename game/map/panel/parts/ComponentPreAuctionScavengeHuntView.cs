namespace Vantor;

/// <summary>Shows the items of a pin's scavenger hunt, and the reward for finding all of them.</summary>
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

    void FillButtons(ScavengeHuntData hunt, bool hasAllItems, bool isCollected)
    {
        rewardsGridView.FillRewards([.. hunt.rewards]);
        collectedNote.SetActive(isCollected);
        cantCollectNote.SetActive(!isCollected && !hasAllItems);
        collectButton.Object.SetActive(!isCollected && hasAllItems);
        collectWithAdButton.Object.SetActive(false);
        if (isCollected || !hasAllItems)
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

    void SetButtons(bool areEnabled)
    {
        collectButton.SetInteractable(areEnabled);
        collectWithAdButton.SetEnabledAdButton(areEnabled);
    }

    public void SetVisualState(bool shown) => thisVisual.SetActive(shown);

    public static ComponentPreAuctionScavengeHuntView Build(SceneObject parent)
    {
        var root = parent.Column(null, 6, new Insets(Theme.SpacingS, Theme.SpacingXS), "hunt");
        root.Add<BoxGraphic>(static shape => shape.Style = Theme.Well);
        return root.Add<ComponentPreAuctionScavengeHuntView>(hunt =>
        {
            hunt.thisVisual = root;
            root.Row(row =>
            {
                row.IconDisc("scavenge", Theme.BlueBelow, 26);
                row.Text(new LocalizedText(Texts.Map, "hunt"), Theme.CardName with { Size = 16, Align = TextAlign.Left, Wraps = false }).Object
                    .SetSize(grow: 1);
                hunt.rewardsGridView = row.RewardsLine();
            }, Theme.SpacingXS, name: "head").CentreChildren();
            var items = root.Row(null, Theme.SpacingXS, name: "finds").SetSize(height: 66).CentreChildren();
            items.Get<RowLayout>()!.Alignment = new(0.5f);
            hunt.itemsIcons = [.. Enumerable.Range(0, 6).Select(_ => PreAuctionCollectionItemView.Build(items, 62))];
            hunt.cantCollectNote = root.Text(new LocalizedText(Texts.Map, "hunt_missing"), Theme.Note with { Align = TextAlign.Centre }).Object;
            hunt.collectedNote = root.Row(static row =>
            {
                row.Icon("check_circle", 20);
                row.Text(new LocalizedText(Texts.Map, "hunt_collected"), Theme.Note);
            }, Theme.SpacingXS, name: "collected").CentreChildren();
            root.Row(row =>
            {
                hunt.collectButton = row.ActionButton(ButtonStyle.Buy, new LocalizedText(Texts.Map, "collect"));
                hunt.collectWithAdButton = row.AdButton("2x", AdLocations.ScavengeReward);
            }, name: "collect");
        });
    }
}
