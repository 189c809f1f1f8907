namespace Vantor.Tutorial.Requirements;

/// <summary>
/// Tutorial condition: the player has just come to a storage unit that contains the item for this tutorial. It is only met at the first check of the unit.
/// </summary>
public class WatiRequirementAuctionUnit : WaitRequirementsBase
{
    GameplayUnitModel? lastCheckedUnit;

    /// <summary>If this is false, the condition is never fulfilled.</summary>
    public bool checkHasFTUEItem = true;

    protected override bool CheckRequirementIsComplete()
    {
        if (!checkHasFTUEItem || GameData.Gameplay.auctionUnitModels.Count == 0)
            return false;

        var unit = GameData.Gameplay.GetCurrentUnit();
        var isNewUnit = unit != lastCheckedUnit;
        if (!isNewUnit || unit.itemsData.Count == 0)
            return false;

        lastCheckedUnit = unit;
        return unit.itemsData.Exists(static item => item.ftueItem);
    }
}
