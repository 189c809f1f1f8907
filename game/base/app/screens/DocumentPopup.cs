using static Vantor.UI.StartUpScreenFactory;

namespace Vantor.UI;

/// <summary>A popup with the game's own terms, privacy policy or help. Used if no web or mail address is set for them.</summary>
public sealed class DocumentPopup : Component
{
    const float PopupWidth = 720;

    BaseTransition transition = null!;
    Text title = null!, text = null!;

    public bool IsOpen => transition.hasEntered;

    /// <summary>Opens the popup with one of the game's own documents.</summary>
    /// <param name="mentionedFileOrFolder">The path of a file or folder that the text mentions.</param>
    public void Show(string titleKey, string textKey, string mentionedFileOrFolder = "")
    {
        title.Localize(GetStartUpText(titleKey));
        text.Localize(GetStartUpText(textKey), mentionedFileOrFolder);
        Object.SetAsLastSibling();
        transition.Show();
    }

    public void Close() => transition.Hide();

    public static DocumentPopup Build(SceneObject layer) => layer.AddScreen<DocumentPopup>(static popup =>
    {
        popup.transition = popup.Object.AddDialog(GetStartUpText("terms"), popup.BuildContent, PopupWidth, popup.Close);
        popup.title = popup.Object.Find("title")!.Get<Text>()!;
    });

    void BuildContent(SceneObject panel)
    {
        text = panel.AddPopupMessage();
        panel.AddActionButton(ButtonStyle.Navigation, GetStartUpText("paper_read"), Close).PressOnEnterKey();
    }
}
