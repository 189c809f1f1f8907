namespace Vantor.Tutorial.Requirements;

/// <summary>The player may see the ranking.</summary>
public class WaitRequirementsRanking : WaitRequirementsBase
{
    protected override bool CheckRequirementIsComplete() => Player.playerStatus.CheckRequirements(Containers.Get<SettingsRankingScriptable>().Data.rankingRequirements);
}
