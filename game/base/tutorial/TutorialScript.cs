namespace Vantor.Tutorial;

/// <summary>Writes the lessons of one feature down. It lies in the feature's folder, and is found by itself.</summary>
public abstract class TutorialScript
{
    public abstract IEnumerable<TutorialStage> Stages { get; }
}
