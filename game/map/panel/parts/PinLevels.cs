namespace Vantor;

/// <summary>Shows the investment level of a pin's auctions as one, two or three stars.</summary>
public class PinLevels : Component
{
    /// <summary>Indexed by <see cref="InvestmentType"/>.</summary>
    public SceneObject[] levels = [];
    public GameplayPinData? gameplayPinData;

    /// <returns>The level that is shown; -1 for none.</returns>
    public int Fill(GameplayPinData pinData)
    {
        gameplayPinData = pinData;
        return SetPinLevel();
    }

    int SetPinLevel()
    {
        var level = Enum.TryParse<InvestmentType>(gameplayPinData?.trackingId, out var investment) && (int)investment >= 0 && (int)investment < levels.Length
            ? (int)investment : -1;
        for (var index = 0; index < levels.Length; index++)
            levels[index].SetActive(index == level);
        return level;
    }

    public static PinLevels Build(SceneObject row) => row.Add<PinLevels>(view => view.levels = [.. Enumerable.Range(1, 3).Select(stars => row.Row(group =>
    {
        for (var index = 0; index < stars; index++)
            group.Icon("star", 24);
    }, 2, name: $"{stars} stars").CentreChildren())]);
}
