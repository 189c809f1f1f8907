namespace Vantor;

/// <summary>Shows the stories about a kind of item, each on its own tab. The tab of a story is locked until the player has unlocked the story.</summary>
public class ItemLoreView : Component
{
    const string LOCKED_LORE_TOOLTIP_LOCALIZATION = "locked_lore_tag_tooltip", LockedUntilAppraisalKey = "locked_lore_appraisal_tooltip";

    public ScrollView scrollRect = null!;
    public TabGroup loreTabGroup = null!;
    public Text loreText = null!;
    public SceneObject? noLoreAvailable;

    SettingsItemScriptable? settingsItemData;

    /// <summary>The vertical position of the text while the tabs are visible above it. Null until the view is filled for the first time.</summary>
    float? offsetBelowTabs;

    protected override void OnStarted()
    {
        loreTabGroup.onSelectTabChange.Add(OnSelectedTabChange);
        loreTabGroup.onLockedTabSelected.Add(OnLockedTabSelected);
    }

    protected override void OnEnabled() => StartRoutine(nameof(ResetScroll), ResetScroll());

    /// <summary>Scrolls to the top of the text, after its height for the new story is known.</summary>
    IEnumerator ResetScroll()
    {
        yield return WaitEndOfFrame.Instance;
        scrollRect.ScrollPosition = new(0, 1);
    }

    /// <summary>Fills the view and opens the latest unlocked story.</summary>
    /// <param name="avaliableNumLore">The number of unlocked stories.</param>
    public virtual void Fill(SettingsItemScriptable settingsItemData, int avaliableNumLore)
    {
        this.settingsItemData = settingsItemData;
        var storyCount = settingsItemData.Data.numLore;
        CreateTabs(storyCount, unlockedStoryCount: avaliableNumLore);
        ShowTabs(storyCount > 1);

        // the stories are numbered from 1, so this is the latest one
        SetLore(loreId: avaliableNumLore);
        noLoreAvailable?.SetActive(avaliableNumLore == 0);
    }

    /// <summary>Shows the tabs with the text below them, or only the text in the middle of the card.</summary>
    void ShowTabs(bool show)
    {
        loreTabGroup.Object.SetActive(show);

        // until the first call, the text is at its place below the tabs
        offsetBelowTabs ??= scrollRect.Rect.AnchoredPosition.Y;
        scrollRect.Rect.AnchoredPosition = new(0, show ? offsetBelowTabs.Value : 0);
    }

    /// <summary>Creates a tab with a number for each story, and selects the latest unlocked one.</summary>
    void CreateTabs(int storyCount, int unlockedStoryCount)
    {
        var latestStoryIndex = Math.Max(unlockedStoryCount - 1, 0);
        loreTabGroup.CreateTabs(storyCount, latestStoryIndex);

        for (var index = 0; index < loreTabGroup.tabs.Count; index++)
        {
            var tab = loreTabGroup.tabs[index];
            var storyNumber = index + 1;
            tab.SetTabText(storyNumber.ToString(CultureInfo.InvariantCulture));

            var isLocked = storyNumber > unlockedStoryCount;
            if (isLocked)
                tab.SetTabState(Tab.TabState.LOCKED, force: true);
        }
    }

    /// <summary>Shows one of the stories.</summary>
    /// <param name="loreId">The number of the story, starting at 1. 0 shows nothing.</param>
    public void SetLore(int loreId)
    {
        loreText.Content = loreId < 1 ? "" : settingsItemData!.Data.GetLore(loreId);
        if (Object.IsActiveInHierarchy)
            StartRoutine(nameof(ResetScroll), ResetScroll());
    }

    protected virtual void OnSelectedTabChange(Tab tab)
    {
        SetLore(loreTabGroup.GetTabIndex(tab) + 1);
        noLoreAvailable?.SetActive(false);
    }

    /// <summary>Shows a tooltip at the tab, which says how the player can unlock the story.</summary>
    protected virtual void OnLockedTabSelected(Tab tab)
    {
        var textKey = HelperCore.IsUnappraisableItem(settingsItemData) ? LOCKED_LORE_TOOLTIP_LOCALIZATION : LockedUntilAppraisalKey;
        var tooltip = tab.Object.Get<NotificationTag>() ?? tab.Object.Add<NotificationTag>();
        tooltip.TriggerTooltip(textKey);
    }
}
