using static Vantor.UI.StartScreenFactory;

namespace Vantor.UI;

/// <summary>A popup with the game's own terms, privacy policy or help. Used if no web address is set for them.</summary>
public sealed class DocumentPopup : Component
{
    const float Width = 720;

    BaseTransition transition = null!;
    Text title = null!, text = null!;

    public bool IsOpen => transition.hasEntered;

    /// <param name="place">The path of a file or folder that the text mentions.</param>
    public void Show(string heading, string text, string place = "")
    {
        title.Localized(StartUpText(heading));
        this.text.Localized(StartUpText(text), place);
        Object.SetAsLastSibling();
        transition.DoTween(true);
    }

    public void Close()
    {
        transition.DoTween(false);
        TapShield.BlockDoubleTap();
    }

    public static DocumentPopup Build(SceneObject layer) => layer.Screen<DocumentPopup>(static paper =>
    {
        paper.transition = paper.Object.Dialog(StartUpText("terms"), panel =>
        {
            paper.text = panel.Message();
            panel.ActionButton(ButtonStyle.See, StartUpText("paper_read"), paper.Close).PressOnEnter();
        }, Width, paper.Close);
        paper.title = paper.Object.Find("title")!.Get<Text>()!;
    });
}
