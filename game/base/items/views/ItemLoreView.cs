namespace Vantor;

/// <summary>Shows the stories about a kind of item, each on its own tab. The tab of a story is locked until the player has unlocked the story.</summary>
public class ItemLoreView : Component
{
    const string LOCKED_LORE_TOOLTIP_LOCALIZATION = "locked_lore_tag_tooltip";

    public ScrollView scrollRect = null!;
    public TabGroup loreTabGroup = null!;
    public Text loreText = null!;
    public SceneObject? noLoreAvailable;

    SettingsItemScriptable? settingsItemData;
    float? offsetBelowTabs;

    protected override void OnStarted()
    {
        loreTabGroup.onSelectTabChange.Add(OnSelectedTabChange);
        loreTabGroup.onLockedTabSelected.Add(OnLockedTabSelected);
    }

    protected override void OnEnabled() => StartRoutine(nameof(ResetScroll), ResetScroll());

    IEnumerator ResetScroll()
    {
        yield return WaitEndOfFrame.Instance;
        scrollRect.ScrollPosition = new(0, 1);
    }

    /// <summary>Fills the view and opens the latest unlocked story.</summary>
    public virtual void Fill(SettingsItemScriptable settingsItemData, int avaliableNumLore)
    {
        this.settingsItemData = settingsItemData;
        loreTabGroup.CreateTabs(settingsItemData.Data.numLore, Math.Max(avaliableNumLore - 1, 0));
        for (var index = 0; index < loreTabGroup.tabs.Count; index++)
        {
            loreTabGroup.tabs[index].SetTabText((index + 1).ToString(CultureInfo.InvariantCulture));
            if (index + 1 > avaliableNumLore)
                loreTabGroup.tabs[index].SetTabState(Tab.TabState.LOCKED, force: true);
        }

        // if there is only one story, hide the tabs and centre the text
        var isOnlyStory = settingsItemData.Data.numLore <= 1;
        loreTabGroup.Object.SetActive(!isOnlyStory);
        offsetBelowTabs ??= scrollRect.Rect.AnchoredPosition.Y;
        scrollRect.Rect.AnchoredPosition = new(0, isOnlyStory ? 0 : offsetBelowTabs.Value);
        SetLore(avaliableNumLore);
        noLoreAvailable?.SetActive(avaliableNumLore == 0);
    }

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

    protected virtual void OnLockedTabSelected(Tab tab) =>
        (tab.Object.Get<NotificationTag>() ?? tab.Object.Add<NotificationTag>())
            .TriggerTooltip(HelperCore.IsUnappraisableItem(settingsItemData) ? LOCKED_LORE_TOOLTIP_LOCALIZATION : "locked_lore_appraisal_tooltip");
}
