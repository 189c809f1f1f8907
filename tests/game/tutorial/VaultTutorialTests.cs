namespace Tests.Game.Tutorial;

/// <summary>Tests the tutorial of the vault, for a player who can still win an item there.</summary>
public sealed class VaultTutorialTests() : BuildingTutorialTest(SamplePlayerProgress.Middle)
{
    [Fact]
    public void Whoever_bids_for_a_great_find_has_learnt_it() => CompleteTutorial(TutorialStageType.Big5);
}
