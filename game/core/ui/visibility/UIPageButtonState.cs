namespace Vantor.UI;

/// <summary>Shows a button as selected while one of its pages is open.</summary>
public class UIPageButtonState : Component
{
    public Button currentButton = null!;
    public List<string> activatedOn = [];
    public Picture? normalSprite;
    public Picture? selectedSprite;
    public Picture? disabledSprite;

    /// <summary>True if the button is disabled while it is selected.</summary>
    public bool disableWhenSelected;
    public bool isButtonSelected;

    readonly Listeners listeners = new();

    protected override void OnCreated()
    {
        currentButton = Get<Button>()!;
        currentButton.StateChanged += Show;
    }

    protected override void OnEnabled() => listeners.Add<TriggerChangePage>(ChangePage);

    protected override void OnDisabled() => listeners.RemoveAll();

    void ChangePage(TriggerChangePage change)
    {
        var isSelected = activatedOn.Contains(change.pageState);
        if (isSelected == isButtonSelected)
            return;

        isButtonSelected = isSelected;
        if (disableWhenSelected)
            currentButton.IsInteractable = !isSelected;
        Show(currentButton.State);
    }

    /// <summary>Updates the picture. A selected button has the same picture in every state.</summary>
    void Show(ControlState state)
    {
        var image = Get<Image>()!;
        if (isButtonSelected)
            image.Picture = selectedSprite;
        else if (state == ControlState.Disabled)
            image.Picture = disabledSprite;
        else
            image.Picture = normalSprite;
    }

    public void AddPage(string page) => activatedOn.Add(page);

    public void RemovePage(string page) => activatedOn.RemoveAll(pageName => pageName == page);

    public void SetPageOn() => SetPageStateDirectly(true);

    public void SetPageOff() => SetPageStateDirectly(false);

    /// <summary>Stores whether the button is selected, without updating its picture.</summary>
    public void SetPageStateDirectly(bool state) => isButtonSelected = state;
}
