namespace Vantor.UI;

/// <summary>Sort orders of the canvases that lie above all scenes. Higher ones cover lower ones.</summary>
public static class CanvasSortOrder
{
    public const int MissingMoney = 890, LoadingOverlays = 900, LoadingBar = 910, Splash = 915, Popups = 920, Errors = 930;
}
