namespace Vantor.Tutorial.Requirements;

/// <summary>Met when the player has reached a given progress and can pay given costs.</summary>
public class WaitRequirementsSimple : WaitRequirementsBase
{
    public RequirementData[] requerements = [];
    public CostData[] costsData = [];

    protected override bool CheckRequirementIsComplete() => Player.playerStatus.CheckRequirements(requerements) && Player.playerWallet.CheckCosts(costsData);
}
