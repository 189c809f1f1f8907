namespace Vantor.Tutorial.Requirements;

/// <summary>The player has come so far, and can pay so much.</summary>
public class WaitRequirementsSimple : WaitRequirementsBase
{
    public RequirementData[] requerements = [];
    public CostData[] costsData = [];

    protected override bool CheckRequirementIsComplete() => Player.playerStatus.CheckRequirements(requerements) && Player.playerWallet.CheckCosts(costsData);
}
