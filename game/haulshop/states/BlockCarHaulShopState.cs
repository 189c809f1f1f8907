namespace Vantor;

/// <summary>The part of the haul shop's page that is shown if the player's level is too low for the displayed car.</summary>
public class BlockCarHaulShopState : HaulShopStateBase
{
    public Text txtLevelLock = null!;

    public override void Enter()
    {
        base.Enter();
        var requiredLevel = PlayerStatusData.GetSpecificRequirement(currentCar.settingsCarData!.requirementsData, RequirementsType.LEVEL)?.value;
        txtLevelLock.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.HaulShop, "unlock_at_level"), requiredLevel);
    }

    public override bool CheckIsValidState() => !currentCar.hasPurchased && !MeetsCarRequirements;
}
