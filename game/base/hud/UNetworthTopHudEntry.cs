namespace Vantor.UI;

/// <summary>Shows the player's net worth, and its level.</summary>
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
        StringTables.Changed += WriteLabel;
    }

    protected override void OnDestroyed()
    {
        StringTables.Changed -= WriteLabel;
        base.OnDestroyed();
    }

    void WriteLabel() => labelText.Content = Status.GetLocalizedNetworthLabel();

    void OnEndNetworthLevelUp(OnEndNetworthLevelUp _)
    {
        barLevel.Value = 0;
        CheckUpdateUpdatable(true);
    }

    public override void CheckUpdateUpdatable(bool doFeedback)
    {
        base.CheckUpdateUpdatable(true);
        // a new level is only shown after the game has congratulated the player on it
        var level = runtimeNetworthLevel.Value.Data.GetLevelUpData()?.oldLevel ?? Status.levelNetworth;
        var share = LevelBar.GetShare(Status.GetTotalNetWorth(), milestoneNetworth.Value.Data.GetMinMaxNetworthByLevel(level));
        if (doFeedback)
            barLevel.MoveTo(share);
        else
            barLevel.Value = share;
        WriteLabel();
    }
}
