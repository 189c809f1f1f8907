namespace Vantor.SettingsData;

/// <summary>Stages of the tutorial that are played one after the other.</summary>
public class TutorialGroupOrder
{
    public List<TutorialStageType> tutorialOrderList = [];
}
