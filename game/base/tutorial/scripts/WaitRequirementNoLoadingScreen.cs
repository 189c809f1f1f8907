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
            var loadingScreens = World.Current.Scenes.Find<UILoadingScreen>();
            if (loadingScreens is null)
                return false;

            foreach (var type in loadingScreens.dictionaryLoadingScreen.Keys)
                if (type != LoadingScreenType.INVISIBLE && loadingScreens.IsShow(type))
                    return true;
            return false;
        }
    }

    protected override bool CheckRequirementIsComplete() => !IsLoadingScreenShown;
}
