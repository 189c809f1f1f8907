namespace Vantor.UI;

partial class AuctionInspectView
{
    // the sizes of the board leave room for its badges, and below them for a rival's portrait with a speech balloon
    const float BoardWidth = 276, BoardHeight = 118, BadgeWidth = 76, BadgeHeight = 30, SkipWidth = 240, SkipHeight = 62;

    /// <summary>The distance from the left edge of an icon on the board to the text beside it.</summary>
    const float IconWidth = 44;

    /// <summary>The distance from the left edge of the board to its icons, and from its texts to the right edge.</summary>
    const float BoardMargin = 16;

    const float BoardTextWidth = BoardWidth - 2 * BoardMargin - IconWidth;

    /// <param name="parent">The canvas for the pages of the auction. Build this view before the pages, so that it is drawn behind them.</param>
    public static AuctionInspectView Build(SceneObject parent)
    {
        var root = parent.AddChild("inspect").FillParent();
        return root.Add<AuctionInspectView>(view =>
        {
            view.uiCanvasSafeArea = BuildCardArea(root);

            // the auctioneer announces the inspection at the upper edge of the screen, because the middle is full of items
            view.inspectAuctioneerPostion = root.AddChild("stage").PinAt(Anchor.Top, size: new(10), offset: ClassicAuctionGameplayView.AuctioneerOffset);

            // this board is used if the player can also inspect items during the bidding
            view.originalInspectBoard = BuildBoard(root, "board");

            // otherwise, this board appears when the player uses the calculator
            view.calculatorInspectBoard = BuildBoard(root, "calculator board");
            AddCalculatorResult(root, view.calculatorInspectBoard);
            view.PageWithoutBoard = AddPage(root.AddChild("unit holder").FillParent());

            view.BuildTools(root.AddChild("tools").FillParent());

            view.uiPage = root.Add<UIPage>(page =>
            {
                page.showOn = [AuctionPageNames.Inspect];
                page.onEnterPage.Add(view.OnEnterPage);
                page.onExitPage.Add(view.OnExitPage);
            });
        });
    }

    /// <summary>Builds the area for the cards of inspected items: between the rivals, and above the player's buttons.</summary>
    static SceneObject BuildCardArea(SceneObject parent)
    {
        const float topMargin = 36, buttonsHeight = 140;
        var area = parent.AddChild("cards").FillParent();
        area.Rect!.OffsetMin = new(ClassicAuctionGameplayView.RivalColumnWidth, buttonsHeight);
        area.Rect.OffsetMax = new(-ClassicAuctionGameplayView.RivalColumnWidth, -topMargin);
        return area;
    }

    /// <summary>Builds the button that ends the inspection, and the hint that items can be tapped.</summary>
    void BuildTools(SceneObject tools)
    {
        finishButton = tools.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.Auction, "seen_enough"), Skip, SkipWidth, SkipHeight, "skip");

        // this button must not be where the bid button appears after the inspection. Otherwise a player who taps it too late would make a bid
        var distanceFromBidButton = (ClassicAuctionGameplayView.BidButtonWidth + SkipWidth) / 2 + Theme.SpacingL;
        finishButton.PinAt(Anchor.Bottom, size: new(SkipWidth, SkipHeight), offset: new(distanceFromBidButton, 55));
        finishButton.Object.Add<TallWindowShift>(static shift => shift.Way = new(-Theme.SpacingL, 0));

        var tapHint = tools.AddHint(new(TextTables.Auction, "inspect_hint"));
        ItemInspectionTipFactory.AddTips(tools, tapHint);
        inspectGroupTransition = tools.AddFadeTransition();
    }

    static UIPage AddPage(SceneObject content)
    {
        var transition = content.AddFadeTransition();
        return content.Add<UIPage>(page => page.transitions = [transition]);
    }

    static InspectBoard BuildBoard(SceneObject parent, string name)
    {
        var board = parent.AddChild(name).PinAt(Anchor.TopLeft, size: new(BoardWidth, BoardHeight), offset: new(28, -6));
        board.Add<TallWindowShift>(static shift => shift.Way = ClassicAuctionGameplayView.WayBelowAuctioneer);
        board.Add<CachedUiLayer>();

        // the board is opaque, because it covers the sign with the number of the storage unit, and shows this number itself
        board.Add<BoxGraphic>(static shape => shape.Style = Theme.Tooltip with { CornerRadius = 24, FillColour = Theme.Tooltip.FillColour.WithAlpha(1) });
        const float firstLineY = 70, middle = BoardWidth / 2;
        var unitText = AddBoardText(board, "inventory", new(BoardMargin, firstLineY), width: middle - BoardMargin - IconWidth, fontSize: 20);
        var inspectedItems = AddBoardValue(AddBoardText(board, "eye", new(middle, firstLineY), width: middle - BoardMargin - IconWidth, fontSize: 20), "/");
        var inspectedValue = AddBoardValue(AddBoardText(board, "sc", new(BoardMargin, 10), BoardTextWidth, fontSize: 28), "–");

        // the label says "so far", because most items of a storage unit may still be hidden in boxes
        var label = board.AddText(new LocalizedText(TextTables.Auction, "seen_so_far"), Theme.TextOnGlass with { FontSize = 14, Align = TextAlign.Left });
        label.PinAt(Anchor.BottomLeft, size: new(BoardTextWidth, 20), offset: new(BoardMargin + IconWidth, 52));

        // the badges are below the board
        var badges = board.AddRow(spacing: Theme.SpacingXS, name: "badges");
        badges.PinAt(Anchor.BottomLeft, size: new(BoardWidth, BadgeHeight), offset: new(0, -BadgeHeight - 4));

        var fade = board.AddFadeTransition();
        return new()
        {
            uiPage = board.Add<UIPage>(page => page.transitions = [fade]),
            fadeTransition = fade,
            currentUnitText = unitText,
            valueLabel = label,
            inspectedItemsUpdatable = inspectedItems,
            inspectedValueUpdatable = inspectedValue,
            notifications = new()
            {
                [InspectNotificationType.COLLECTION] = AddBadge(badges, "collection", Theme.Teal),
                [InspectNotificationType.NEW] = AddBadge(badges, "star_white", Theme.OrangeBottom),
                [InspectNotificationType.BIG_5] = AddBadge(badges, "big_five", Theme.Violet),
            },
        };
    }

    /// <summary>Adds an icon to the board, and beside it a text that is still empty.</summary>
    /// <param name="position">The distance from the lower left corner of the board.</param>
    /// <param name="width">The width of the text.</param>
    static Text AddBoardText(SceneObject board, string icon, Vector2 position, float width, float fontSize)
    {
        const float iconSize = 34;
        board.AddIcon(icon, iconSize).PinAt(Anchor.BottomLeft, size: new(iconSize), offset: position + new Vector2(0, 4));
        var text = board.AddEmptyText(Theme.TextOnGlass with { FontSize = fontSize, Align = TextAlign.Left });

        // the text is enlarged while its number changes, and must still fit on the board then
        var largestScale = GameData.Get<SettingsValueFeedback>().Data.scaleChange;
        text.PinAt(Anchor.BottomLeft, size: new(width / largestScale, 42), offset: position + new Vector2(IconWidth, 0));
        return text;
    }

    /// <param name="textBetweenValues">The separator between the number and its maximum, if it has one.</param>
    static UpdatableValue AddBoardValue(Text text, string textBetweenValues) => text.Object.Add<UpdatableValue>(value =>
    {
        value.valueText = text;
        value.textBetweenValues = textBetweenValues;
    });

    /// <summary>Adds the calculator's result in large letters. It appears when the board opens, and hides the board until the player taps.</summary>
    static void AddCalculatorResult(SceneObject parent, InspectBoard board)
    {
        var (valueBox, valueBackground, valueText) = BuildLargeValueBox(parent);
        var tapHint = parent.AddChild("calculator tap").PinAt(Anchor.Centre, size: new(420, 34), offset: new(0, -50));
        tapHint.AddText(new LocalizedText(TextTables.Auction, "tap_on"), Theme.TextOnPicture with { FontSize = 20 }).FillParent();

        // this component belongs to the parent, because it must also run while the board is inactive
        parent.Add<AuctionInspectCalculatorBoardView>(view =>
        {
            view.valueTransition = valueBox.AddFadeTransition();
            view.valueBG = valueBackground;
            view.valueText = valueText;
            view.tapTransition = tapHint.AddFadeTransition();

            view.boardTransition = board.fadeTransition;
            view.boardText = board.ValueText;
            board.uiPage.onEnterPage.Add(view.OnPageEnter);
        });
    }

    /// <summary>Builds a box in the middle of the screen, with the calculator's icon and a large text.</summary>
    static (SceneObject Box, BoxGraphic Background, Text Text) BuildLargeValueBox(SceneObject parent)
    {
        var box = parent.AddChild("calculator value").PinAt(Anchor.Centre, size: new(460, 150), offset: new(0, 60));
        box.Add<CachedUiLayer>();
        var background = box.Add<BoxGraphic>(static shape => shape.Style = Theme.Tooltip with { CornerRadius = 36 });
        box.AddIcon("power_up_calculator", 96).PinAt(Anchor.Left, size: new(96), offset: new(20, 0));

        // the text fills the box, except for the space of the icon on the left
        var text = box.AddEmptyText(Theme.TextOnGlass with { FontSize = 40, MinFontSize = 22 });
        text.FillParent(Theme.SpacingS);
        text.Rect.OffsetMin = new(126, 8);
        return (box, background, text);
    }

    /// <summary>Adds a hidden badge with an icon and a number. It jumps when an item is added to it.</summary>
    static InspectNotification AddBadge(SceneObject row, string icon, Colour colour)
    {
        var badge = row.AddChild(icon).SetSize(BadgeWidth, BadgeHeight);
        badge.Add<CachedUiLayer>();
        badge.Add<BoxGraphic>(shape => shape.Style = Theme.RoundSign with { FillColour = colour });
        badge.AddIcon(icon, 22).PinAt(Anchor.Left, size: new(22), offset: new(10, 0));

        // the number fills the badge, except for the space of the icon on the left
        var number = badge.AddEmptyText(Theme.TextOnGlass with { FontSize = 16 });
        number.FillParent();
        number.Rect.OffsetMin = new(34, 0);

        var animator = AddJumpAnimation(badge);
        return new() { uiPage = AddPage(badge), animator = animator, numberText = number };
    }

    /// <summary>Adds the animation of a badge. The badge rests until the trigger lets it jump.</summary>
    static Animator AddJumpAnimation(SceneObject badge)
    {
        return badge.Add<Animator>()
            .AddState(new(BadgeRests) { OnEntered = () => badge.LocalScale = Vector3.One })
            .AddState(new(BadgeJumps, Seconds: 0.6f) { ShowAtProgress = ShowJump })
            .AddTransition(from: null, to: BadgeJumps, static self => self.HasTrigger(JumpTrigger));

        // the badge grows quickly, and returns more slowly to its usual size
        void ShowJump(float progress)
        {
            var upAndDown = MathF.Sin(progress * MathF.PI);
            var growth = 0.5f * upAndDown * (1 - progress);
            badge.LocalScale = new(1 + growth);
        }
    }
}
