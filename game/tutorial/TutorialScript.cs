namespace Vantor.Tutorial;

/// <summary>Writes one lesson down. It lies with the feature that the lesson is about, and is found by itself.</summary>
public abstract class TutorialScript
{
    public abstract TutorialStage Build();
}
