namespace Vantor.Tutorial;

/// <summary>
/// Base class for the tutorial stages of one feature. Subclasses are found automatically, so that each of them can lie in its feature's folder.
/// </summary>
public abstract class TutorialScript
{
    /// <summary>Creates all stages of the feature. The settings decide which of them are played, and in which order.</summary>
    public abstract IEnumerable<TutorialStage> TutorialStages { get; }
}
