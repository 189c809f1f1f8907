namespace Vantor.UI;

/// <summary>Popups that explain a help when it is shown for the first time.</summary>
static class PowerUpGuides
{
    public const string Kick = "IN_HOW_TO_PLAY_PW_KICK";

    const string SeenFormat = "SHOWN_{0}";

    public static string? GetPageFor(string powerUpId) => powerUpId == "expellerBoot" ? Kick : null;

    public static bool HasSeen(string page) => PlayerPrefs.GetInt(string.Format(CultureInfo.InvariantCulture, SeenFormat, page)) != 0;

    public static void MarkSeen(string page) => PlayerPrefs.SetInt(string.Format(CultureInfo.InvariantCulture, SeenFormat, page), 1);

    public static UIPage Build(SceneObject canvas) => canvas.Child("how_to_kick").Filling().Dialog(new(Texts.Auction, "how_to_kick_title"), static panel =>
    {
        panel.Emblem(Icons.Get("power_up_kick"), 130);
        panel.Message(new LocalizedText(Texts.Auction, "how_to_kick_text"));
        panel.ActionButton(Style.Buy, new LocalizedText(Texts.Base, "generic_ok"), Close).OnEnter();
    }, close: Close).Page(Kick);

    static void Close() => Send(new TriggerClosePopup());
}
