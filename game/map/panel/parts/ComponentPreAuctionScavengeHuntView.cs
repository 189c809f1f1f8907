namespace Vantor;

/// <summary>Shows the items of a map pin's scavenger hunt, and the reward for finding all of them.</summary>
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

    static PlayerMapPinServerData PinStates => GameData.Get<RuntimePlayerMapPinsServerDataScriptable>().Data;

    protected override void OnEnabled() => listeners.Add<TriggerItemInfoRequest>(static request =>
        GameData.MapPins.itemInfoView
            ?.FillView(request.runtimeItemData, useFullPrice: true, onClose: request.onCloseCallback));

    protected override void OnDisabled() => listeners.RemoveAll();

    public void Fill(string pinId)
    {
        currentPinId = pinId;
        var map = GameData.MapPins;
        map.selectedPin?.SetScavengeNotification();
        map.selectedPin?.SetCompletedCheck();
        var hunt = GameData.MapPinSettings.GetGameplayPinDataById(pinId)?.scavengeHunt;
        var pool = hunt is { id.Length: > 0 } ? GameData.Get<DatabaseAuctionPoolsScriptable>().GetPoolById(hunt.id) : null;
        if (hunt is { id.Length: > 0 } && pool is null)
            Log.Error($"Scavenge hunt pool {hunt.id} not found");
        SetVisualState(pool is not null);
        if (pool is null)
            return;

        bool[] collected = [.. pool.items.Select(static item => GameData.Catalog.HasDiscoveredItem(item.itemConfigId))];
        FillButtons(hunt!, collected.All(static one => one), PinStates.GetMapPinStateData(pinId)?.hasCollectedScavenge == true);
        for (var index = 0; index < itemsIcons.Length; index++)
        {
            var isUsed = index < collected.Length;
            itemsIcons[index].Object.SetActive(isUsed);
            if (!isUsed)
                continue;
            itemsIcons[index].ConfigureItem(BasePreAuctionView.CreateDisplayItem(pool.items[index].itemConfigId), collected[index], increaseDrop: false);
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

        collectButton.SetAction(() => CollectReward(watchedAd: false).Forget());
        collectWithAdButton.FillAdButton(_ => CollectReward(watchedAd: true).Forget());
        collectWithAdButton.ShowIfAvailable();
    }

    async Task CollectReward(bool watchedAd)
    {
        SetButtonsEnabled(false);
        try
        {
            await PinStates.CollectScavengeHunt(currentPinId, watchedAd);
        }
        finally
        {
            SetButtonsEnabled(true);
            Fill(currentPinId);
        }
    }

    void SetButtonsEnabled(bool areEnabled)
    {
        collectButton.SetInteractable(areEnabled);
        collectWithAdButton.SetEnabledAdButton(areEnabled);
    }

    public void SetVisualState(bool shown) => thisVisual.SetActive(shown);

    public static ComponentPreAuctionScavengeHuntView Build(SceneObject parent)
    {
        var root = parent.AddColumn(spacing: 6, padding: new Insets(Theme.SpacingS, Theme.SpacingXS), name: "hunt");
        root.Add<BoxGraphic>(static shape => shape.Style = Theme.SunkenArea);
        return root.Add<ComponentPreAuctionScavengeHuntView>(hunt =>
        {
            hunt.thisVisual = root;
            root.AddRow(row =>
            {
                row.AddIconDisc("scavenge", Theme.BlueBottom, 26);
                row.AddText(new LocalizedText(TextTables.Map, "hunt"), Theme.CardName with { FontSize = 16, Align = TextAlign.Left, Wraps = false }).Object
                    .SetSize(grow: 1);
                hunt.rewardsGridView = row.AddSmallRewardsGrid();
            }, Theme.SpacingXS, name: "head").CentreChildrenVertically();
            var items = root.AddRow(spacing: Theme.SpacingXS, name: "finds").SetSize(height: 66).AlignChildren(Anchor.Centre);
            hunt.itemsIcons = [.. Enumerable.Range(0, 6).Select(_ => PreAuctionCollectionItemView.Build(items, 62))];
            hunt.cantCollectNote = root.AddText(new LocalizedText(TextTables.Map, "hunt_missing"), Theme.Note with { Align = TextAlign.Centre }).Object;
            hunt.collectedNote = root.AddRow(static row =>
            {
                row.AddIcon("check_circle", 20);
                row.AddText(new LocalizedText(TextTables.Map, "hunt_collected"), Theme.Note);
            }, Theme.SpacingXS, name: "collected").CentreChildrenVertically();
            root.AddRow(row =>
            {
                hunt.collectButton = row.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Map, "collect"));
                hunt.collectWithAdButton = row.AddAdButton("2x", AdLocationIds.ScavengeReward);
            }, name: "collect");
        });
    }
}
