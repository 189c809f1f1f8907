namespace Vantor;

/// <summary>Shows with one, two or three stars how much money the auctions of a map pin need.</summary>
public class PinLevels : Component
{
    /// <summary>The groups of stars, one for each <see cref="InvestmentType"/> in the order of its values.</summary>
    public SceneObject[] starGroups = [];
    public GameplayPinData? gameplayPinData;

    /// <returns>The index of the visible group of stars, or -1 if none is visible.</returns>
    public int Fill(GameplayPinData pinData)
    {
        gameplayPinData = pinData;
        return SetPinLevel();
    }

    int SetPinLevel()
    {
        var level = Enum.TryParse<InvestmentType>(gameplayPinData?.trackingId, out var investment)
            && (int)investment >= 0 && (int)investment < starGroups.Length
            ? (int)investment : -1;
        for (var index = 0; index < starGroups.Length; index++)
            starGroups[index].SetActive(index == level);
        return level;
    }

    public static PinLevels Build(SceneObject row) =>
        row.Add<PinLevels>(view => view.starGroups = [.. Enumerable.Range(1, 3).Select(stars => row.AddRow(group =>
        {
            for (var index = 0; index < stars; index++)
                group.AddIcon("star", 24);
        }, 2, name: $"{stars} stars").CentreChildrenVertically())]);
}
