namespace Vantor.UI;

/// <summary>One of several buttons in a row. Only one of them is selected, at the start the first one.</summary>
public class TabButtonUI : Component
{
    public SceneObject notSelected = null!;
    public SceneObject selected = null!;

    readonly TaskCompletionSource<bool> initialized = new();
    List<TabButtonUI> allTabs = [];
    bool alreadyChangedState;

    protected override void OnStarted()
    {
        allTabs = Object.Parent?.GetAllInBranch<TabButtonUI>() ?? [this];
        initialized.SetResult(true);
        if (!alreadyChangedState && Object.SiblingIndex == 0)
            SelectTab();
    }

    /// <summary>Selects this button and deselects the others in its row. Before the component has started, the selection is delayed until its start.</summary>
    public void SelectTab()
    {
        Select().Forget();

        async Task Select()
        {
            await initialized.Task;
            foreach (var tab in allTabs)
                tab.SetActive(tab == this);
        }
    }

    void SetActive(bool active)
    {
        notSelected.SetActive(!active);
        selected.SetActive(active);
        alreadyChangedState = true;
    }
}
