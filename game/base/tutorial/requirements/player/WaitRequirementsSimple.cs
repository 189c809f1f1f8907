namespace Vantor.Tutorial.Requirements;

/// <summary>A requirement that is met when the player has made enough progress and can pay certain costs.</summary>
public class WaitRequirementsSimple : WaitRequirementsBase
{
    public RequirementData[] requerements = [];
    public CostData[] costsData = [];

    protected override bool CheckRequirementIsComplete() => Player.playerStatus.CheckRequirements(requerements) && Player.playerWallet.CheckCosts(costsData);
}
