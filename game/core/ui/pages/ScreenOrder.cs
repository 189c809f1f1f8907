namespace Vantor.UI;

/// <summary>What lies above all scenes. The higher covers the lower.</summary>
public static class ScreenOrder
{
    public const int Missing = 890, LoadingOverlays = 900, LoadingBar = 910, Splash = 915, Popups = 920, Errors = 930;
}
