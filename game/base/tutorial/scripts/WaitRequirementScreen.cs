using static Vantor.UI.UILoadingScreen;

namespace Vantor.Tutorial.Requirements;

/// <summary>No loading screen lies between the player and the game.</summary>
public class WaitRequirementScreen : WaitRequirementsBase
{
    /// <summary>The one without a picture doesn't count.</summary>
    public static bool IsCovered
    {
        get
        {
            if (World.Current.Scenes.Find<UILoadingScreen>() is { } screens)
                foreach (var type in screens.dictionaryLoadingScreen.Keys)
                    if (type != LoadingScreenType.INVISIBLE && screens.IsShow(type))
                        return true;
            return false;
        }
    }

    protected override bool CheckRequirementIsComplete() => !IsCovered;
}
