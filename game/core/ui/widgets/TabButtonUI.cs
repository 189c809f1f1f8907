namespace Vantor.UI;

/// <summary>One of several buttons in a row. Only one of them is selected, at the start the first one.</summary>
public class TabButtonUI : Component
{
    public SceneObject notSelected = null!;
    public SceneObject selected = null!;

    /// <summary>Completes when this component has started.</summary>
    readonly TaskCompletionSource<bool> initialized = new();

    /// <summary>All buttons of the row.</summary>
    List<TabButtonUI> allTabs = [];

    /// <summary>True if a button of the row has already been selected.</summary>
    bool alreadyChangedState;

    protected override void OnStarted()
    {
        allTabs = Object.Parent?.GetAllInBranch<TabButtonUI>() ?? [this];
        initialized.SetResult(true);
        var isFirst = Object.SiblingIndex == 0;
        if (isFirst && !alreadyChangedState)
            SelectTab();
    }

    /// <summary>Selects this button and deselects the others in its row. Before the component has started, the selection is delayed until its start.</summary>
    public void SelectTab() => SelectWhenStarted().Forget();

    async Task SelectWhenStarted()
    {
        await initialized.Task;
        foreach (var tab in allTabs)
            tab.SetActive(tab == this);
    }

    void SetActive(bool active)
    {
        notSelected.SetActive(!active);
        selected.SetActive(active);
        alreadyChangedState = true;
    }
}
