namespace Oskel.UI;

/// <summary>A popup with one button. Its owner opens it directly instead of by a page name.</summary>
public class PopupConfirm : Component
{
    public BaseTransition thisPopup = null!;
    public Text txtTitle = null!;
    public Text txtMessage = null!;
    public Text txtYes = null!;
    public Button btYes = null!;

    /// <summary>Sets the texts and the button's action. Earlier actions are removed.</summary>
    public virtual void ConfigurePopup(string title, string message, string yes, Action? yesAction)
    {
        ClearListeners();
        txtTitle.Content = title;
        txtMessage.Content = message;
        SetUpButton(btYes, txtYes, yes, yesAction);
    }

    protected static void SetUpButton(Button button, Text label, string text, Action? action)
    {
        label.Content = text;
        button.Object.SetActive(true);
        if (action is not null)
            button.Clicked.Add(action);
    }

    public void OpenPopup() => thisPopup.Show();

    public void ClosePopup()
    {
        ClearListeners();
        thisPopup.Hide();
    }

    public virtual void HideChoices() => btYes.Object.SetActive(false);

    public virtual void ClearListeners() => btYes.Clicked.Clear();
}
