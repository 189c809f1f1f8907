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
        var isEnabled = checkHasFTUEItem;
        if (!isEnabled || GameData.Gameplay.auctionUnitModels.Count == 0)
            return false;

        // the player has been at this storage unit for a while if it was already checked
        var unit = GameData.Gameplay.GetCurrentUnit();
        var hasPlayerJustCome = unit != lastCheckedUnit;
        if (!hasPlayerJustCome || unit.itemsData.Count == 0)
            return false;

        lastCheckedUnit = unit;
        return HasTutorialItem(unit);
    }

    static bool HasTutorialItem(GameplayUnitModel unit) => unit.itemsData.Exists(static item => item.ftueItem);
}
