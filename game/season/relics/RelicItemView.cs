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
        var poster = parent.AddChild("relic").SetFixedSize(PosterWidth, PosterHeight);
        poster.Add<CachedUiLayer>();
        poster.Add<BoxGraphic>(static shape => shape.Style = posterStyle);
        return poster.Add<RelicItemView>(view =>
        {
            view.BuildRelic(poster);
            view.BuildButtons(poster);
            view.BuildStamp(poster);
        });
    }

    /// <summary>Builds the title "Wanted", the relic's picture and name, and the season points that it brings.</summary>
    void BuildRelic(SceneObject poster)
    {
        const float pictureSize = 84, pictureTop = TitleHeight + 12;
        var titleStyle = Theme.CardName with { FontSize = 22, Weight = FontWeight.Bold, Colour = Colour.FromHex("7A4A24") };
        poster.AddText(CurrentSeason.GetSeasonText("season_wanted"), titleStyle)
            .PinAt(Anchor.Top, size: new(PosterWidth - 16, TitleHeight), offset: new(0, -10));

        relicImage = poster.AddEmptyPicture(pictureSize);
        relicImage.PinAt(Anchor.Top, size: new(pictureSize), offset: new(0, -pictureTop));

        // the name is just above the buttons
        nameText = poster.AddEmptyText(Theme.CardName with { FontSize = 14, MinFontSize = 9 });
        nameText.PinAt(Anchor.Bottom, size: new(PosterWidth - 16, 20), offset: new(0, 52));

        // the points are to the right of the picture
        pointsText = poster.AddEmptyText(Theme.CardName with { FontSize = 15, Wraps = false });
        pointsText.PinAt(Anchor.TopRight, size: new(70, 22), offset: new(-2, -pictureTop));
    }

    /// <summary>Builds two buttons and a text at the same position. The relic's state decides which one is visible.</summary>
    void BuildButtons(SceneObject poster)
    {
        var buttonSize = new Vector2(PosterWidth - 24, Theme.MinTouchSize);
        collectButton = poster.AddActionButton(ButtonStyle.Primary,
            new LocalizedText(TextTables.Common, "collect"), CollectPoints, buttonSize.X, buttonSize.Y, "collect points");
        collectButton.PinAt(Anchor.Bottom, size: buttonSize, offset: new(0, 6));

        goButton = poster.AddActionButton(ButtonStyle.Accent,
            CurrentSeason.GetSeasonText("season_relic_go"), GoTo, buttonSize.X, buttonSize.Y, "go to the relic");
        goButton.PinAt(Anchor.Bottom, size: buttonSize, offset: new(0, 6));

        unlockLevelText = poster.AddEmptyText(Theme.CardName with { FontSize = 16 });
        unlockLevelText.PinAt(Anchor.Bottom, size: new(PosterWidth - 20, 40), offset: new(0, 6));
    }

    /// <summary>Builds the stamp "Found", which replaces the buttons when the player has collected the points. It is slightly tilted.</summary>
    void BuildStamp(SceneObject poster)
    {
        const float buttonsBelowCentre = 69;
        foundStamp = poster.AddChild("stamp").PinAt(Anchor.Centre, size: new(PosterWidth - 34, 36), offset: new(0, -buttonsBelowCentre));
        foundStamp.LocalEulerAngles = new(0, 0, 6);
        foundStamp.Add<CachedUiLayer>();
        foundStamp.AddBackground(new() { FillColour = new(1, 1, 1, 0.35f), BorderWidth = 4, BorderColour = Theme.Red, CornerRadius = 8 });
        var textStyle = Theme.CardName with { FontSize = 21, MinFontSize = 12, Weight = FontWeight.Bold, Colour = Theme.Red };
        foundStamp.AddText(CurrentSeason.GetSeasonText("season_found"), textStyle).FillParent(4);
    }

    /// <summary>Shows a relic. <see cref="UpdateState"/> must be called after that, to show the suitable button.</summary>
    /// <param name="callbackCollectPoints">Called when the player wants to collect the points for the relic.</param>
    /// <param name="pinData">The place on the map where the player can find the relic; null if it is unknown.</param>
    /// <param name="settingsAuctionData">The auction at this place.</param>
    public void Fill(RelicItem relicItem, Action<RelicItem> callbackCollectPoints, GameplayPinData? pinData, SettingsAuctionData? settingsAuctionData)
    {
        this.relicItem = relicItem;
        this.callbackCollectPoints = callbackCollectPoints;
        this.pinData = pinData;
        this.settingsAuctionData = settingsAuctionData;

        // forgets the state of the relic that this poster showed before
        currentState = State.NONE;

        relicImage.Picture = Icons.GetModelPicture(relicItem.itemConfigId);
        nameText.Content = StringTables.Get(TextTables.Items, relicItem.itemConfigId);
        pointsText.Content = $"{HelperConvertAndFormat.GetTextIcon(CurrencyType.SEASONPOINTS)}{relicItem.points}";
        unlockLevelText.Content = GetRequiredLevelText();
    }

    /// <summary>Returns the level that the player needs for the relic's auction, or an empty text if every player can enter it.</summary>
    string GetRequiredLevelText()
    {
        var auctionRequirements = settingsAuctionData?.playableWhen ?? [];
        var levelRequirement = RequirementChecker.GetRequirement(auctionRequirements, EnumType.STATUS, RequirementsType.LEVEL);
        if (levelRequirement is null)
            return "";

        var icon = HelperConvertAndFormat.GetTextIcon(EnumIcons.EXPERIENCE);
        var textWithPlaceholder = StringTables.Get(TextTables.Common, KEY_LEVEL_LOCALIZATION);
        return TextFormat.FillPlaceholders($"{icon} {textWithPlaceholder}", levelRequirement.value);
    }

    /// <summary>Returns whether the player has collected the relic's points, can collect them, or must still find the relic in the auction.</summary>
    State GetRelicItemState()
    {
        var hasCollectedPoints = CurrentSeason.PlayerPass.relicsCollected.Contains(relicItem.itemConfigId);
        if (hasCollectedPoints)
            return State.COLLECTED;

        var hasFoundRelic = NotificationHelper.HasDicoveredItem(relicItem.itemConfigId);
        if (hasFoundRelic)
            return State.CAN_COLLECT;

        // if the settings contain no auction for the relics, there is nothing that could lock them
        if (pinData is null || settingsAuctionData is null)
            return State.CAN_GO;

        var canPlayAuction = pinData.enableOnMap && settingsAuctionData.IsPlayable();
        return canPlayAuction ? State.CAN_GO : State.BLOCKED;
    }

    /// <summary>Shows the button, text or stamp that suits the relic's state. When the player has just collected the points, the stamp is animated.</summary>
    public void UpdateState()
    {
        var previousState = currentState;
        currentState = GetRelicItemState();
        foundStamp.SetActive(currentState == State.COLLECTED);
        collectButton.Object.SetActive(currentState == State.CAN_COLLECT);
        goButton.Object.SetActive(currentState == State.CAN_GO);
        unlockLevelText.Object.SetActive(currentState == State.BLOCKED);

        var hasJustCollected = previousState == State.CAN_COLLECT && currentState == State.COLLECTED;
        if (hasJustCollected)
        {
            foundStamp.LocalScale = new(2.4f);
            foundStamp.TweenScale(Vector3.One, StampSeconds, Ease.QuadIn).OnEnd = static () => HelperCore.TriggerAudio("season_stamp");
        }
    }

    public void CollectPoints() => callbackCollectPoints?.Invoke(relicItem);

    /// <summary>Opens the map and selects the auction in which the player can find the relic.</summary>
    public void GoTo()
    {
        if (settingsAuctionData is null)
            return;

        var auctionId = settingsAuctionData.id;
        HubTasksController.CloseAndGo(() => HelperCore.GoToAuctionPin(auctionId, skipsAnimation: false, enterPin: true));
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
