using static Vantor.UI.UILoadingScreen;

namespace Vantor.Tutorial.Requirements;

/// <summary>A requirement that is met while no loading screen is shown.</summary>
public class WaitRequirementNoLoadingScreen : WaitRequirementsBase
{
    /// <summary>True while the player sees a loading screen. Invisible loading screens, which only block input, don't count.</summary>
    public static bool IsLoadingScreenShown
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

    protected override bool CheckRequirementIsComplete() => !IsLoadingScreenShown;
}
