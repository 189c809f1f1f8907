namespace Oskel.UI;

/// <summary>A popup with two buttons.</summary>
public class PopupChoice : PopupConfirm
{
    public Text txtNo = null!;
    public Button btNo = null!;

    public virtual void ConfigurePopup(string title, string message, string yes, string no, Action? yesAction, Action? noAction)
    {
        ConfigurePopup(title, message, yes, yesAction);
        SetUpButton(btNo, txtNo, no, noAction);
    }

    public override void HideChoices()
    {
        base.HideChoices();
        btNo.Object.SetActive(false);
    }

    public override void ClearListeners()
    {
        base.ClearListeners();
        btNo.Clicked.Clear();
    }
}
