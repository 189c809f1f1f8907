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

    static PlayerMapPinServerData PinStates => GameData.Player.mapPinsData;

    protected override void OnEnabled() => listeners.Add<TriggerItemInfoRequest>(ShowItemInfo);

    protected override void OnDisabled() => listeners.RemoveAll();

    /// <summary>Shows the item that the player has tapped in detail.</summary>
    static void ShowItemInfo(TriggerItemInfoRequest request) =>
        GameData.MapPins.itemInfoView?.FillView(request.runtimeItemData, useFullPrice: true, onClose: request.onCloseCallback);

    /// <summary>Shows the scavenger hunt of a map pin, or hides this part of the panel if the pin has none.</summary>
    public void Fill(string pinId)
    {
        currentPinId = pinId;
        UpdateMarksOnMapPin();

        var hunt = GameData.MapPinSettings.GetGameplayPinDataById(pinId)?.scavengeHunt;
        var itemsToFind = FindItemPool(hunt)?.items;
        SetVisualState(shown: itemsToFind is not null);
        if (itemsToFind is null)
            return;

        string[] itemIds = [.. itemsToFind.Select(static item => item.itemConfigId)];
        var areItemsFound = Array.ConvertAll(itemIds, GameData.Catalog.HasDiscoveredItem);
        var hasAllItems = !areItemsFound.Contains(false);
        var isRewardCollected = PinStates.GetMapPinStateData(pinId)?.hasCollectedScavenge == true;
        FillButtons(hunt!, hasAllItems, isRewardCollected);
        FillItems(itemIds, areItemsFound);
    }

    /// <summary>Updates the marks of the selected map pin. They show whether the hunt's reward can be collected, or has been collected.</summary>
    static void UpdateMarksOnMapPin()
    {
        var selectedPin = GameData.MapPins.selectedPin;
        selectedPin?.SetScavengeNotification();
        selectedPin?.SetCompletedCheck();
    }

    /// <summary>Returns the items that the player must find, or null if there is no hunt.</summary>
    static SettingsItemPoolData? FindItemPool(ScavengeHuntData? hunt)
    {
        if (string.IsNullOrEmpty(hunt?.id))
            return null;

        var itemPool = GameData.Get<DatabaseAuctionPoolsScriptable>().GetPoolById(hunt.id);
        if (itemPool is null)
            Log.Error($"Scavenge hunt pool {hunt.id} not found");
        return itemPool;
    }

    void FillItems(string[] itemIds, bool[] areItemsFound)
    {
        for (var index = 0; index < itemsIcons.Length; index++)
        {
            var itemView = itemsIcons[index];
            var isUsed = index < itemIds.Length;
            itemView.Object.SetActive(isUsed);
            if (!isUsed)
                continue;

            var item = BasePreAuctionView.CreateDisplayItem(itemIds[index]);
            itemView.ConfigureItem(item, hasItemPlaced: areItemsFound[index], increaseDrop: false);
            itemView.SetShowInfoButton(true);
        }
    }

    /// <summary>Shows the reward, and either the buttons that collect it or a note why they are missing.</summary>
    void FillButtons(ScavengeHuntData hunt, bool hasAllItems, bool isCollected)
    {
        rewardsGridView.FillRewards([.. hunt.rewards]);
        collectedNote.SetActive(isCollected);
        cantCollectNote.SetActive(!isCollected && !hasAllItems);
        FillCollectButtons(canCollect: hasAllItems && !isCollected);
    }

    void FillCollectButtons(bool canCollect)
    {
        collectButton.Object.SetActive(canCollect);
        collectWithAdButton.Object.SetActive(false);
        if (!canCollect)
            return;

        collectButton.SetAction(() => CollectReward(watchedAd: false).Forget());
        collectWithAdButton.FillAdButton(_ => CollectReward(watchedAd: true).Forget());
        collectWithAdButton.ShowIfAvailable();
    }

    /// <param name="watchedAd">True to collect the doubled reward, for which the player has watched an ad.</param>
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

    /// <summary>Shows or hides this whole part of the panel.</summary>
    public void SetVisualState(bool shown) => thisVisual.SetActive(shown);

    public static ComponentPreAuctionScavengeHuntView Build(SceneObject parent)
    {
        var root = parent.AddColumn(spacing: 6, padding: new Insets(Theme.SpacingS, Theme.SpacingXS), name: "hunt");
        root.Add<BoxGraphic>(static shape => shape.Style = Theme.SunkenArea);
        return root.Add<ComponentPreAuctionScavengeHuntView>(hunt =>
        {
            hunt.thisVisual = root;
            hunt.BuildHeader(root);
            hunt.BuildItems(root);
            hunt.BuildNotes(root);
            hunt.BuildButtons(root);
        });
    }

    void BuildHeader(SceneObject parent)
    {
        var row = parent.AddRow(spacing: Theme.SpacingXS, name: "head").CentreChildrenVertically();
        row.AddIconDisc("scavenge", Theme.BlueBottom, 26);
        var title = row.AddText(new LocalizedText(TextTables.Map, "hunt"), Theme.CardName with { FontSize = 16, Align = TextAlign.Left, Wraps = false });
        title.Object.SetSize(grow: 1);
        rewardsGridView = row.AddSmallRewardsGrid();
    }

    void BuildItems(SceneObject parent)
    {
        const int maxItems = 6;
        var row = parent.AddRow(spacing: Theme.SpacingXS, name: "finds").SetSize(height: 66).AlignChildren(Anchor.Centre);
        itemsIcons = [.. Enumerable.Range(0, maxItems).Select(_ => PreAuctionCollectionItemView.Build(row, 62))];
    }

    void BuildNotes(SceneObject parent)
    {
        cantCollectNote = parent.AddText(new LocalizedText(TextTables.Map, "hunt_missing"), Theme.Note with { Align = TextAlign.Centre }).Object;
        collectedNote = parent.AddRow(spacing: Theme.SpacingXS, name: "collected").CentreChildrenVertically();
        collectedNote.AddIcon("check_circle", 20);
        collectedNote.AddText(new LocalizedText(TextTables.Map, "hunt_collected"), Theme.Note);
    }

    void BuildButtons(SceneObject parent)
    {
        var row = parent.AddRow(name: "collect");
        collectButton = row.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Map, "collect"));
        collectWithAdButton = row.AddAdButton("2x", AdLocationIds.ScavengeReward);
    }
}
