namespace Vantor.RuntimeData;

/// <summary>How far a player is in the first-time experience.</summary>
[PlayerRecord("PlayerTutorialData")]
public class PlayerTutorialData
{
    public TutorialStageType currentTutorial;
    public List<TutorialStageData> tutorialStages = [];
    public List<TutorialFreeChargeData> tutorialFreeCharge = [];
}
