namespace Vantor.RuntimeData;

public class TutorialStageData
{
    public TutorialStageType tutorialStage;
    public bool hasComplete;
}
