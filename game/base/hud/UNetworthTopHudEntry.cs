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
        StringTables.TextsChanged += UpdateLabel;
    }

    protected override void OnDestroyed()
    {
        StringTables.TextsChanged -= UpdateLabel;
        base.OnDestroyed();
    }

    void UpdateLabel() => labelText.Content = Status.GetLocalizedNetworthLabel();

    /// <summary>Fills the bar from its start, after the player has seen the page about the new level.</summary>
    void OnEndNetworthLevelUp(OnEndNetworthLevelUp _)
    {
        barLevel.Progress = 0;
        CheckUpdateUpdatable(doFeedback: true);
    }

    /// <param name="doFeedback">True to animate the bar. The number always counts up or down.</param>
    public override void CheckUpdateUpdatable(bool doFeedback)
    {
        base.CheckUpdateUpdatable(doFeedback: true);

        // shows the progress of the old level until the player has seen the page about the new one
        var level = runtimeNetworthLevel.Value.Data.GetLevelUpData()?.oldLevel ?? Status.levelNetworth;
        var levelBounds = milestoneNetworth.Value.Data.GetMinMaxNetworthByLevel(level);
        var progress = LevelBar.GetLevelProgress(Status.GetTotalNetWorth(), levelBounds);
        if (doFeedback)
            barLevel.AnimateTo(progress);
        else
            barLevel.Progress = progress;

        UpdateLabel();
    }
}
