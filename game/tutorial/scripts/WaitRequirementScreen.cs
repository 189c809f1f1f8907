namespace Vantor.Tutorial.Requirements;

/// <summary>No loading screen lies between the player and the game.</summary>
public class WaitRequirementScreen : WaitRequirementsBase
{
    protected override bool CheckRequirementIsComplete()
    {
        if (World.Current.Scenes.Find<UILoadingScreen>() is { } screens)
            foreach (var type in screens.dictionaryLoadingScreen.Keys)
                if (screens.IsShow(type))
                    return false;
        return true;
    }
}
