namespace Vantor.Tutorial;

/// <summary>Leads through a lesson; others wait for its steps.</summary>
public interface ITutorialController
{
    /// <summary>Whether this step is still to come or not yet over. Never, when the stage has no such step.</summary>
    bool IsPlaying(TutorialStageType stage, string step);
}
