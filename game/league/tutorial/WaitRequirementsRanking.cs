namespace Vantor.Tutorial.Requirements;

/// <summary>Tutorial condition: the player can open the net worth ranking.</summary>
public class WaitRequirementsRanking : WaitRequirementsBase
{
    protected override bool CheckRequirementIsComplete() =>
        GameData.PlayerStatus.CheckRequirements(GameData.Get<SettingsRankingScriptable>().Data.rankingRequirements);
}
