namespace Vantor.SettingsData;

/// <summary>A group of tutorial stages that are played one after the other.</summary>
public class TutorialGroupOrder
{
    public List<TutorialStageType> tutorialOrderList = [];
}
