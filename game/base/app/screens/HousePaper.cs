using static Vantor.UI.ScreenParts;

namespace Vantor.UI;

/// <summary>A popup with the game's own terms, privacy policy or help. Used if no web address is set for them.</summary>
public sealed class HousePaper : Component
{
    const float Width = 720;

    BaseTransition transition = null!;
    Text title = null!, words = null!;

    public bool IsOpen => transition.hasEntered;

    /// <param name="place">The path of a file or folder that the text mentions.</param>
    public void Show(string heading, string text, string place = "")
    {
        title.Localized(StartUpText(heading));
        words.Localized(StartUpText(text), place);
        Object.SetAsLastSibling();
        transition.DoTween(true);
    }

    public void Close()
    {
        transition.DoTween(false);
        TapShield.AfterTap();
    }

    public static HousePaper Build(SceneObject layer) => layer.Screen<HousePaper>(static paper =>
    {
        paper.transition = paper.Object.Dialog(StartUpText("terms"), panel =>
        {
            paper.words = panel.Message();
            panel.ActionButton(Style.See, StartUpText("paper_read"), paper.Close).OnEnter();
        }, Width, paper.Close);
        paper.title = paper.Object.Find("title")!.Get<Text>()!;
    });
}
