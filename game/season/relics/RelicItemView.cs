namespace Vantor.UI;

/// <summary>A "Wanted" poster for a relic, which is an item that brings season points when it is found. The player collects the points here.</summary>
public sealed class RelicItemView : Component
{
    public const float PosterWidth = 176, PosterHeight = 190;

    const string KEY_LEVEL_LOCALIZATION = "level_amount";
    const float StampSeconds = 0.22f, TitleHeight = 26;

    static readonly BoxStyle posterStyle = new()
    {
        FillColour = Colour.FromHex("FFF6DF"),
        GradientBottomColour = Colour.FromHex("F1DDB0"),
        CornerRadius = 5,
        BorderWidth = 1,
        BorderColour = Colour.FromHex("C9AE7C"),
        ShadowWidth = 10,
        ShadowOffset = 5,
        ShadowColour = new(0.1f, 0.08f, 0.02f, 0.4f),
    };

    public static readonly PooledTemplate<RelicItemView> PosterTemplate = new("relic", BuildPoster);

    public Image relicImage = null!;
    public Text nameText = null!, pointsText = null!, unlockLevelText = null!;
    public SceneObject foundStamp = null!;
    public ButtonUI collectButton = null!, goButton = null!;

    GameplayPinData? pinData;
    SettingsAuctionData? settingsAuctionData;
    Action<RelicItem>? callbackCollectPoints;

    public RelicItem relicItem { get; private set; } = null!;
    public State currentState { get; private set; } = State.NONE;

    static RelicItemView BuildPoster(SceneObject parent)
    {
        var poster = parent.AddChild("relic").SetSize(PosterWidth, PosterHeight);
        poster.Rect!.SizeDelta = new(PosterWidth, PosterHeight);
        poster.Add<CachedUiLayer>();
        poster.Add<BoxGraphic>(static shape => shape.Style = posterStyle);
        return poster.Add<RelicItemView>(view =>
        {
            poster.AddText(CurrentSeason.GetSeasonText("season_wanted"),
                Theme.CardName with { FontSize = 22, Weight = FontWeight.Bold, Colour = Colour.FromHex("7A4A24") }).PinAt(Anchor.Top,
                    size: new(PosterWidth - 16, TitleHeight), offset: new(0, -10));
            view.relicImage = poster.AddEmptyPicture(84);
            view.relicImage.PinAt(Anchor.Top, size: new(84), offset: new(0, -TitleHeight - 12));
            view.nameText = poster.AddEmptyText(Theme.CardName with { FontSize = 14, MinFontSize = 9 });
            view.nameText.PinAt(Anchor.Bottom, size: new(PosterWidth - 16, 20), offset: new(0, 52));
            view.pointsText = poster.AddEmptyText(Theme.CardName with { FontSize = 15, Wraps = false });
            view.pointsText.PinAt(Anchor.TopRight, size: new(70, 22), offset: new(-2, -TitleHeight - 12));
            view.collectButton = poster.AddActionButton(ButtonStyle.Primary,
                new LocalizedText(TextTables.Common, "collect"), view.CollectPoints, PosterWidth - 24, Theme.MinTouchSize, "collect points");
            view.goButton = poster.AddActionButton(ButtonStyle.Accent,
                CurrentSeason.GetSeasonText("season_relic_go"), view.GoTo, PosterWidth - 24, Theme.MinTouchSize, "go to the relic");
            foreach (var button in (ButtonUI[])[view.collectButton, view.goButton])
                button.PinAt(Anchor.Bottom, size: new(PosterWidth - 24, Theme.MinTouchSize), offset: new(0, 6));
            view.unlockLevelText = poster.AddEmptyText(Theme.CardName with { FontSize = 16 });
            view.unlockLevelText.PinAt(Anchor.Bottom, size: new(PosterWidth - 20, 40), offset: new(0, 6));
            view.foundStamp = poster.AddChild("stamp").PinAt(Anchor.Centre, size: new(PosterWidth - 34, 36), offset: new(0, -69));
            view.foundStamp.Add<CachedUiLayer>();
            view.foundStamp.AddBackground(new() { FillColour = new(1, 1, 1, 0.35f), BorderWidth = 4, BorderColour = Theme.Red, CornerRadius = 8 });
            view.foundStamp.AddText(CurrentSeason.GetSeasonText("season_found"),
                Theme.CardName with { FontSize = 21, MinFontSize = 12, Weight = FontWeight.Bold, Colour = Theme.Red }).FillParent(4);
            view.foundStamp.LocalEulerAngles = new(0, 0, 6);
        });
    }

    public void Fill(RelicItem relicItem, Action<RelicItem> callbackCollectPoints, GameplayPinData? pinData, SettingsAuctionData? settingsAuctionData)
    {
        this.relicItem = relicItem;
        this.callbackCollectPoints = callbackCollectPoints;
        this.pinData = pinData;
        this.settingsAuctionData = settingsAuctionData;
        currentState = State.NONE;
        relicImage.Picture = Icons.GetPortrait(relicItem.itemConfigId);
        nameText.Content = StringTables.Get(TextTables.Items, relicItem.itemConfigId);
        pointsText.Content = $"{HelperConvertAndFormat.GetTextIcon(CurrencyType.SEASONPOINTS)}{relicItem.points}";
        var level = RequirementChecker.GetRequirement(settingsAuctionData?.playableWhen ?? [], EnumType.STATUS, RequirementsType.LEVEL);
        unlockLevelText.Content = level is null ? "" : TextFormat.FillPlaceholders(
            $"{HelperConvertAndFormat.GetTextIcon(EnumIcons.EXPERIENCE)} {StringTables.Get(TextTables.Common, KEY_LEVEL_LOCALIZATION)}", level.value);
    }

    State GetRelicItemState()
    {
        if (CurrentSeason.PlayerPass.relicsCollected.Contains(relicItem.itemConfigId))
            return State.COLLECTED;
        if (NotificationHelper.HasDicoveredItem(relicItem.itemConfigId))
            return State.CAN_COLLECT;

        return pinData is null || settingsAuctionData is null || pinData.enableOnMap && settingsAuctionData.IsPlayable() ? State.CAN_GO : State.BLOCKED;
    }

    public void UpdateState()
    {
        var previousState = currentState;
        var state = GetRelicItemState();
        currentState = state;
        foundStamp.SetActive(state == State.COLLECTED);
        collectButton.Object.SetActive(state == State.CAN_COLLECT);
        goButton.Object.SetActive(state == State.CAN_GO);
        unlockLevelText.Object.SetActive(state == State.BLOCKED);
        if (previousState != State.CAN_COLLECT || state != State.COLLECTED)
            return;

        foundStamp.LocalScale = new(2.4f);
        foundStamp.TweenScale(Vector3.One, StampSeconds, Ease.QuadIn).OnEnd = static () => HelperCore.TriggerAudio("season_stamp");
    }

    public void CollectPoints() => callbackCollectPoints?.Invoke(relicItem);

    /// <summary>Opens the map and selects the auction in which the player can find the relic.</summary>
    public void GoTo()
    {
        if (settingsAuctionData is { id: var id })
            HubTasksController.CloseAndGo(() => HelperCore.GoToAuctionPin(id, skipsAnimation: false, enterPin: true));
    }

    public enum State
    {
        NONE = -1,
        COLLECTED = 0,
        CAN_COLLECT = 1,
        CAN_GO = 2,
        BLOCKED = 3,
    }
}
