namespace Vantor;

/// <summary>The names of the pages and popups about monuments, statue squares and skins.</summary>
public static class DecorationPageNames
{
    public const string
        MonumentReward = "IN_POPUP_COLLECT_COLLECTION",
        MonumentPhoto = "IN_POPUP_CONGRATULATION_STATUE",
        MonumentInfo = "IN_POPUP_MAIN_STATUE",
        StatueIsReady = "IN_POPUP_STATUE_IS_READY";

    /// <param name="skinMenuName">The kind of skin menu that the help popup explains: "house", "room" or "town".</param>
    public static string GetSkinHelpPageName(string skinMenuName) => $"IN_HOW_TO_DRESS_{skinMenuName}".ToUpperInvariant();
}
