namespace Vantor.UI;

/// <summary>Shows the player's net worth, and the progress towards the next net-worth level.</summary>
public class UNetworthTopHudEntry : UIBaseTopHudEntry
{
    public LevelBar barLevel = null!;
    public Text labelText = null!;
    public AddressableScriptableReference<SettingsMilestoneNetworthScriptable> milestoneNetworth = new();
    public AddressableScriptableReference<RuntimeNetworthLevelUpScriptable> runtimeNetworthLevel = new();

    protected override void OnCreated()
    {
        base.OnCreated();
        listeners.Add<OnEndNetworthLevelUp>(OnEndNetworthLevelUp);
        StringTables.TextsChanged += ShowLevelName;
    }

    protected override void OnDestroyed()
    {
        StringTables.TextsChanged -= ShowLevelName;
        base.OnDestroyed();
    }

    /// <summary>Shows the number at once. It only counts when it changes later, and not when the page is created anew, for example in another language.</summary>
    protected override void DoInitialization()
    {
        ShowAmount(GetAmountTypeReward(), GetMaxAmountTypeReward(), doFeedback: false);
        base.DoInitialization();
    }

    void ShowLevelName() => labelText.Content = Status.GetLocalizedNetworthLabel();

    /// <summary>Fills the bar from its start, after the player has seen the page about the new level.</summary>
    void OnEndNetworthLevelUp(OnEndNetworthLevelUp _)
    {
        barLevel.Progress = 0;
        CheckUpdateUpdatable(doFeedback: true);
    }

    /// <summary>Shows the player's net worth as a number, the progress in its level as a bar, and the name of this level.</summary>
    /// <param name="doFeedback">True to animate the bar. The number always counts up or down.</param>
    public override void CheckUpdateUpdatable(bool doFeedback)
    {
        CountToCurrentNetworth();

        var progress = GetLevelProgress();
        if (doFeedback)
            barLevel.AnimateTo(progress);
        else
            barLevel.Progress = progress;

        ShowLevelName();
    }

    void CountToCurrentNetworth() => base.CheckUpdateUpdatable(doFeedback: true);

    /// <summary>Returns the progress in the player's level, or in the previous one until the player has seen the page about the new level.</summary>
    float GetLevelProgress()
    {
        var unseenLevelUp = runtimeNetworthLevel.Value.Data.GetLevelUpData();
        var shownLevel = unseenLevelUp?.oldLevel ?? Status.levelNetworth;
        var levelBounds = milestoneNetworth.Value.Data.GetMinMaxNetworthByLevel(shownLevel);
        return LevelBar.GetLevelProgress(Status.GetTotalNetWorth(), levelBounds);
    }
}
