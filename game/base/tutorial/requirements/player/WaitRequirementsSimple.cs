namespace Vantor.Tutorial.Requirements;

/// <summary>
/// A requirement that is met when the player fulfils all <see cref="requerements"/>, such as a minimum level, and can pay <see cref="costsData"/>.
/// </summary>
public class WaitRequirementsSimple : WaitRequirementsBase
{
    public RequirementData[] requerements = [];
    public CostData[] costsData = [];

    protected override bool CheckRequirementIsComplete() =>
        GameData.PlayerStatus.CheckRequirements(requerements) && GameData.Wallet.CheckCosts(costsData);
}
