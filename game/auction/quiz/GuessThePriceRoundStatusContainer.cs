namespace Vantor.UI;

/// <summary>The badge that shows a round of the price quiz: its number, its result and the guessed price.</summary>
public class GuessThePriceRoundStatusContainer : Component
{
    const string GOT_REWARD_COLOR = "#8CED36", MISSED_REWARD_COLOR = "#F89F0F", REWARD_PROGRESS_FORMAT = "<color={0}>{1}</color> / {2}";

    public const float BadgeSize = 58;

    /// <summary>The size of a badge that shows the guessed price below the result.</summary>
    public static readonly Vector2 SizeWithPrice = new(BadgeSize + 50, BadgeSize + 32);

    /// <summary>The object that shows each status. Only one of them is active.</summary>
    public Dictionary<GuessThePriceRoundStatus, SceneObject> gameObjectForStatus = [];
    public List<UIItemCard> itemCells = [];
    public Text? rewardProgressText;

    public void Fill(GuessThePriceRoundStatus status, int roundIndex, int value, bool includeCurrencyIcon)
    {
        foreach (var (shownStatus, statusObject) in gameObjectForStatus)
            statusObject.SetActive(shownStatus == status);
        gameObjectForStatus.GetValueOrDefault(status)?.Get<UIGuessThePriceRound>()?.Fill(roundNumber: roundIndex + 1, value, includeCurrencyIcon);
    }

    public void FillItem(RuntimeItemData item) => itemCells.ForEach(cell => cell.Fill(item).Forget());

    public void FillRewardProgress(int correctGuesses, int required)
    {
        var colour = correctGuesses < required ? MISSED_REWARD_COLOR : GOT_REWARD_COLOR;
        rewardProgressText?.Content = string.Format(CultureInfo.InvariantCulture, REWARD_PROGRESS_FORMAT, colour, correctGuesses, required);
    }

    /// <summary>How the badge looks in each status. Without an icon, it shows the number of the round.</summary>
    static readonly (GuessThePriceRoundStatus Status, Colour Colour, string? Icon)[] statusStyles =
    [
        (GuessThePriceRoundStatus.IDLE, Colour.FromHex("2B3558"), null),
        (GuessThePriceRoundStatus.PLAYING, Theme.OrangeBottom, null),
        (GuessThePriceRoundStatus.CORRECT, Theme.GreenBottom, "check"),
        (GuessThePriceRoundStatus.WRONG, Theme.Red, "cross"),
        (GuessThePriceRoundStatus.PASSED, Theme.GreyBottom, "refresh"),
    ];

    /// <param name="withPrice">True to show the guessed price below the status of the round.</param>
    public static GuessThePriceRoundStatusContainer Build(SceneObject parent, bool withPrice = false)
    {
        var size = withPrice ? SizeWithPrice : new(BadgeSize);
        var root = parent.AddChild("round").SetSize(size.X, size.Y);
        root.Add<CachedUiLayer>();
        return root.Add<GuessThePriceRoundStatusContainer>(badge =>
        {
            foreach (var (status, colour, icon) in statusStyles)
                badge.gameObjectForStatus[status] = BuildStatus(root.AddChild($"{status}").FillParent(), colour, icon, withPrice);
        });
    }

    /// <summary>Builds the badge for one status: a disc with an icon or the number of the round, and the guessed price below it.</summary>
    static SceneObject BuildStatus(SceneObject statusObject, Colour colour, string? icon, bool withPrice)
    {
        var disc = statusObject.AddChild("disc").PinAt(Anchor.Top, size: new(BadgeSize));
        disc.Add<BoxGraphic>(shape => shape.Style = Theme.RoundSign with { FillColour = colour, BorderWidth = 4, CornerRadius = BadgeSize / 2 });
        if (icon is not null)
            disc.AddIcon(icon, 28).PinAt(Anchor.Centre, size: new(28));

        var roundNumber = icon is null ? AddRoundNumber(disc) : null;
        var price = withPrice ? AddPrice(statusObject) : null;
        statusObject.Add<UIGuessThePriceRound>(round =>
        {
            round.roundNumberText = roundNumber;
            round.valueText = price;
        });
        return statusObject;
    }

    static Text AddRoundNumber(SceneObject disc)
    {
        var number = disc.AddEmptyText(Theme.TextOnGlass with { FontSize = 26 });
        number.FillParent();
        return number;
    }

    static Text AddPrice(SceneObject statusObject)
    {
        var price = statusObject.AddEmptyText(Theme.TextOnPicture with { FontSize = 18, Wraps = false });
        price.PinAt(Anchor.Bottom, size: new(BadgeSize + 60, 26));
        return price;
    }
}
