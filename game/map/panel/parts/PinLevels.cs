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
        var hasInvestmentType = Enum.TryParse<InvestmentType>(gameplayPinData?.trackingId, out var investment);
        var visibleGroup = hasInvestmentType && (int)investment < starGroups.Length ? (int)investment : -1;
        for (var index = 0; index < starGroups.Length; index++)
            starGroups[index].SetActive(index == visibleGroup);
        return visibleGroup;
    }

    /// <summary>Builds a group of one star, a group of two and a group of three.</summary>
    public static PinLevels Build(SceneObject row) => row.Add<PinLevels>(view =>
        view.starGroups = [AddStars(row, count: 1), AddStars(row, count: 2), AddStars(row, count: 3)]);

    static SceneObject AddStars(SceneObject row, int count)
    {
        var group = row.AddRow(spacing: 2, name: $"{count} stars").CentreChildrenVertically();
        for (var index = 0; index < count; index++)
            group.AddIcon("star", 24);
        return group;
    }
}
