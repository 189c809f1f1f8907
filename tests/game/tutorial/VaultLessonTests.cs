namespace Tests.Game.Tutorial;

/// <summary>Before a great find that he can still win.</summary>
public sealed class VaultLessonTests() : DoorLessonTest(SampleProgress.Middle)
{
    [Fact]
    public void Whoever_bids_for_a_great_find_has_learnt_it() => Learn(TutorialStageType.Big5);
}
