namespace Vantor.Tutorial;

/// <summary>Base class for the tutorial stages of one feature. Subclasses are found by reflection, so each lives in its feature's folder.</summary>
public abstract class TutorialScript
{
    public abstract IEnumerable<TutorialStage> TutorialStages { get; }
}
