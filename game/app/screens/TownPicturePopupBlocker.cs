using static Vantor.UI.UILoadingScreen;

namespace Vantor.UI;

/// <summary>Keeps popups closed until the clouds in front of the loading screen have uncovered the city.</summary>
sealed class TownPicturePopupBlocker : IPopupBlocker
{
    public bool IsActive
    {
        get
        {
            var overlays = World.Current.Scenes.Find<UILoadingScreen>()?.dictionaryLoadingScreen;
            return overlays?.GetValueOrDefault(LoadingScreenType.FULL_SCREEN)?.baseTransition is BehindCurtainTransition { IsMoving: true };
        }
    }
}
