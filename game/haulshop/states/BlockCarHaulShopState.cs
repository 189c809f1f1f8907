namespace Vantor;

/// <summary>Part of the haul shop's page for a car that needs a higher player level.</summary>
public class BlockCarHaulShopState : HaulShopStateBase
{
    public Text txtLevelLock = null!;

    public override void Enter()
    {
        base.Enter();
        var level = PlayerStatusData.GetSpecificRequirement(currentCar.settingsCarData!.requirementsData, RequirementsType.LEVEL)?.value;
        txtLevelLock.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.HaulShop, "unlock_at_level"), level);
    }

    public override bool CheckIsValidState() => !currentCar.hasPurchased && !currentCar.settingsCarData!.CheckRequeriments(haulShopBuildingMenu.PlayerStatus);
}
