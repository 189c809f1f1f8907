namespace Vantor.UI;

/// <summary>Owns the loading overlays.</summary>
public partial class UILoadingScreen
{
    public enum LoadingScreenType
    {
        NONE = -1,
        FULL_SCREEN = 0,
        MINIMAL = 1,
        INTERN_AUCTION = 2,
        FADE_TRANSITION = 3,
        SCENE_AUCTION = 4,
        VISIT_GALLERY = 5,
        PLAYER_GALLERY = 6,
        GATE_TRANSITION = 7,
        FADE_CONSTRUCTION = 8,
        CLOUNDS_TRANSITION = 9,
        INVISIBLE = 10,
    }
}
