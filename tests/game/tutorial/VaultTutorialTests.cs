namespace Tests.Game.Tutorial;

/// <summary>Tests the tutorial of the vault, for a player who can still win an item there.</summary>
public sealed class VaultTutorialTests() : BuildingTutorialTest(SamplePlayerProgress.Middle)
{
    [Fact]
    public void Vault_tutorial_can_be_completed() => CompleteTutorial(TutorialStageType.Big5);
}
