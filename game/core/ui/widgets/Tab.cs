namespace Vantor.UI;

/// <summary>A tab of a <see cref="TabGroup"/>. It is selected, not selected or locked.</summary>
public class Tab : Component
{
    public string id = "";
    public SceneObject? selectedTab;
    public SceneObject? deselectedTab;
    public SceneObject? lockedTab;
    public Image[] icons = [];
    public Text[] tabTexts = [];
    public BaseTransition? selectFeedback;
    public BaseTransition? deselectFeedback;
    public BaseTransition? lockedFeedback;
    public SceneObject? freeTag;
    public SceneObject? newTag;
    public LocalizedTextBinding[] localizations = [];
    public TabGroup tabGroup = null!;

    public TabState tabState { get; private set; } = TabState.NONE;

    public void Initialize(TabGroup group) => tabGroup = group;

    public void OnClick() => tabGroup.SetSelectedTab(this, forceRefresh: false);

    /// <param name="force">True to show the new state immediately, false to play its animation.</param>
    public void SetTabState(TabState state, bool force)
    {
        if (state == tabState)
            return;

        tabState = state;
        Show(selectedTab, selectFeedback, TabState.SELECTED, force);
        Show(deselectedTab, deselectFeedback, TabState.DESELECTED, force);
        Show(lockedTab, lockedFeedback, TabState.LOCKED, force);
    }

    /// <summary>Shows the object that belongs to a state if the tab is in this state. Otherwise hides the object.</summary>
    void Show(SceneObject? stateObject, BaseTransition? feedback, TabState state, bool force)
    {
        var isInThisState = tabState == state;
        stateObject?.SetActive(isInThisState);
        if (force)
            feedback?.SetState(isInThisState);
        else
            feedback?.DoTween(isInThisState);
    }

    /// <summary>Clears the state, so that the next one is always shown.</summary>
    public virtual void ResetTab() => tabState = TabState.NONE;

    public void SetLocalization(LocalizedText text)
    {
        foreach (var binding in localizations)
            binding.SetText(text);
    }

    public void SetTabText(string text)
    {
        foreach (var tabText in tabTexts)
            tabText.Content = text;
    }

    public void SetNewTagActive(bool active) => newTag?.SetActive(active);

    public void SetFreeTagActive(bool active) => freeTag?.SetActive(active);

    public void SetTabIcon(Picture? picture, Colour? colour = null)
    {
        foreach (var icon in icons)
        {
            icon.Picture = picture;
            icon.Tint = colour ?? Colour.White;
        }
    }

    public enum TabState
    {
        NONE = -1,
        SELECTED = 0,
        DESELECTED = 1,
        LOCKED = 2,
    }
}
