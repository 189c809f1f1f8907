namespace Vantor.SettingsData;

/// <summary>Stages that play one after another.</summary>
public class TutorialGroupOrder
{
    public List<TutorialStageType> tutorialOrderList = [];
}
