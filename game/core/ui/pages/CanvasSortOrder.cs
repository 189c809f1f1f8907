namespace Vantor.UI;

/// <summary>Sort orders of the canvases that lie above all scenes. Higher ones cover lower ones.</summary>
public static class CanvasSortOrder
{
    public const int MissingMoneyPopup = 890;
    public const int LoadingOverlays = 900;
    public const int LoadingBar = 910;
    public const int Splash = 915;
    public const int Popups = 920;
    public const int Errors = 930;
}
