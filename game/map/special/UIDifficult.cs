namespace Vantor;

/// <summary>Badge that shows the difficulty of an auction with its name, a colour and a row of bars.</summary>
public class UIDifficult : Component
{
    const int BarCount = 4;

    /// <summary>The number of coloured bars for each difficulty.</summary>
    static readonly Dictionary<Difficult, int> colouredBarCounts = new()
    {
        [Difficult.EASY] = 1,
        [Difficult.MEDIUM] = 2,
        [Difficult.HARD] = BarCount,
    };

    public Text? difficultText;
    public BarCountView barCountView = null!;
    public Graphic[] images = [];
    public Dictionary<Difficult, Colour> difficultDictionaryColors = new()
    {
        [Difficult.EASY] = Colour.FromHex("00FF00"),
        [Difficult.MEDIUM] = Colour.FromHex("FFEB04"),
        [Difficult.HARD] = Colour.FromHex("FF0000"),
    };

    public static UIDifficult Build(SceneObject parent, float width = 90)
    {
        var badge = parent.AddColumn(spacing: 4, name: "difficulty").SetSize(width);
        var text = badge.AddEmptyText(Theme.CardName with { FontSize = 15, Wraps = false });

        // the bars are white, so that Fill can give them the colour of the difficulty
        var bars = badge.AddSegmentedProgressBar(BarCount, Colour.White, Colour.White, height: 8);

        return badge.Add<UIDifficult>(view =>
        {
            view.difficultText = text;
            view.barCountView = bars;
            view.images = [.. bars.barObjects.Select(static bar => bar.Get<BoxGraphic>()!)];
            view.difficultDictionaryColors = new()
            {
                [Difficult.EASY] = Theme.Green,
                [Difficult.MEDIUM] = Theme.Orange,
                [Difficult.HARD] = Theme.Red,
            };
        });
    }

    public void Fill(Difficult difficult)
    {
        difficultText?.Content = HelperCore.GetLocalizedAuctionDifficult(difficult);
        if (colouredBarCounts.TryGetValue(difficult, out var barCount))
            barCountView.Fill(barCount);
        if (difficultDictionaryColors.TryGetValue(difficult, out var colour))
            foreach (var image in images)
                image.Tint = colour;
    }
}
