namespace Vantor.UI;

/// <summary>A "Wanted" poster for a relic, which is an item that brings season points when it is found. The player collects the points here.</summary>
public sealed class RelicItemView : Component
{
    public enum State
    {
        NONE = -1,
        COLLECTED = 0,
        CAN_COLLECT = 1,
        CAN_GO = 2,
        BLOCKED = 3,
    }

    public const float Width = 176, Height = 190;

    const string KEY_LEVEL_LOCALIZATION = "level_amount";
    const float StampTime = 0.22f, Head = 26;

    static readonly BoxStyle sheet = new()
    {
        Fill = Colour.FromHex("FFF6DF"),
        FillBelow = Colour.FromHex("F1DDB0"),
        Radius = 5,
        Border = 1,
        BorderColour = Colour.FromHex("C9AE7C"),
        Shadow = 10,
        ShadowDrop = 5,
        ShadowColour = new(0.1f, 0.08f, 0.02f, 0.4f),
    };

    public static readonly PooledTemplate<RelicItemView> Template = new("relic", Build);

    public Image picture = null!;
    public Text nameText = null!, pointsText = null!, unlockLevelText = null!;
    public SceneObject stamp = null!;
    public ButtonUI collectButton = null!, goButton = null!;

    GameplayPinData? pinData;
    SettingsAuctionData? settingsAuctionData;
    Action<RelicItem>? callbackCollectPoints;

    public RelicItem relicItem { get; private set; } = null!;
    public State currentState { get; private set; } = State.NONE;

    static RelicItemView Build(SceneObject parent)
    {
        var poster = parent.Child("relic").SetSize(Width, Height);
        poster.Rect!.SizeDelta = new(Width, Height);
        poster.Add<TextureLayer>();
        poster.Add<BoxGraphic>(static shape => shape.Style = sheet);
        return poster.Add<RelicItemView>(view =>
        {
            poster.Text(CurrentSeason.Text("season_wanted"),
                Theme.CardName with { Size = 22, Weight = FontWeight.Bold, Colour = Colour.FromHex("7A4A24") }).Object.PinAt(new(0.5f, 1),
                    new(Width - 16, Head), new(0, -10));
            view.picture = poster.Picture(null, 84);
            view.picture.Object.PinAt(new(0.5f, 1), new(84), new(0, -Head - 12));
            view.nameText = poster.Text("", Theme.CardName with { Size = 14, MinSize = 9 });
            view.nameText.Object.PinAt(new(0.5f, 0), new(Width - 16, 20), new(0, 52));
            view.pointsText = poster.Text("", Theme.CardName with { Size = 15, Wraps = false });
            view.pointsText.Object.PinAt(new(1, 1), new(70, 22), new(-2, -Head - 12));
            view.collectButton = poster.ActionButton(ButtonStyle.Buy,
                new LocalizedText(Texts.Base, "collect"), view.CollectPoints, Width - 24, Theme.MinTouchSize, "collect points");
            view.goButton = poster.ActionButton(ButtonStyle.Go,
                CurrentSeason.Text("season_relic_go"), view.GoTo, Width - 24, Theme.MinTouchSize, "go to the relic");
            foreach (var button in (ButtonUI[])[view.collectButton, view.goButton])
                button.Object.PinAt(new(0.5f, 0), new(Width - 24, Theme.MinTouchSize), new(0, 6));
            view.unlockLevelText = poster.Text("", Theme.CardName with { Size = 16 });
            view.unlockLevelText.Object.PinAt(new(0.5f, 0), new(Width - 20, 40), new(0, 6));
            view.stamp = poster.Child("stamp").PinAt(new(0.5f), new(Width - 34, 36), new(0, -69));
            view.stamp.Add<TextureLayer>();
            view.stamp.AddBackground(new() { Fill = new(1, 1, 1, 0.35f), Border = 4, BorderColour = Theme.Red, Radius = 8 });
            view.stamp.Text(CurrentSeason.Text("season_found"),
                Theme.CardName with { Size = 21, MinSize = 12, Weight = FontWeight.Bold, Colour = Theme.Red }).Object.FillParent(4);
            view.stamp.LocalAngles = new(0, 0, 6);
        });
    }

    public void Fill(RelicItem relicItem, Action<RelicItem> callbackCollectPoints, GameplayPinData? pinData, SettingsAuctionData? settingsAuctionData)
    {
        (this.relicItem, this.callbackCollectPoints, this.pinData, this.settingsAuctionData, currentState) =
            (relicItem, callbackCollectPoints, pinData, settingsAuctionData, State.NONE);
        picture.Picture = Icons.Portrait(relicItem.itemConfigId);
        nameText.Content = StringTables.Get(Texts.Items, relicItem.itemConfigId);
        pointsText.Content = $"{HelperConvertAndFormat.GetTextIcon(CurrencyType.SEASONPOINTS)}{relicItem.points}";
        var level = RequirementChecker.GetRequirement(settingsAuctionData?.playableWhen ?? [], EnumType.STATUS, RequirementsType.LEVEL);
        unlockLevelText.Content = level is null ? "" : TextFormat.Fill(
            $"{HelperConvertAndFormat.GetTextIcon(EnumIcons.EXPERIENCE)} {StringTables.Get(Texts.Base, KEY_LEVEL_LOCALIZATION)}", level.value);
    }

    State GetRelicItemState()
    {
        if (CurrentSeason.Pass.relicsCollected.Contains(relicItem.itemConfigId))
            return State.COLLECTED;
        if (NotificationHelper.HasDicoveredItem(relicItem.itemConfigId))
            return State.CAN_COLLECT;
        return pinData is null || settingsAuctionData is null || pinData.enableOnMap && settingsAuctionData.IsPlayable() ? State.CAN_GO : State.BLOCKED;
    }

    public void UpdateState()
    {
        var (previousState, state) = (currentState, GetRelicItemState());
        currentState = state;
        stamp.SetActive(state == State.COLLECTED);
        collectButton.Object.SetActive(state == State.CAN_COLLECT);
        goButton.Object.SetActive(state == State.CAN_GO);
        unlockLevelText.Object.SetActive(state == State.BLOCKED);
        if (previousState != State.CAN_COLLECT || state != State.COLLECTED)
            return;
        stamp.LocalScale = new(2.4f);
        stamp.TweenScale(Vector3.One, StampTime, Ease.QuadIn).OnEnd = static () => HelperCore.TriggerAudio("season_stamp");
    }

    public void CollectPoints() => callbackCollectPoints?.Invoke(relicItem);

    /// <summary>Opens the auction on the map in which the relic can be found.</summary>
    public void GoTo()
    {
        if (settingsAuctionData is { id: var id })
            HubTasksController.CloseAndGo(() => HelperCore.GoToGameplayPin(id, null, immediate: false, enterPin: true));
    }
}
