namespace Vantor.UI;

/// <summary>A label above a bin that names the bin's reward.</summary>
public sealed class DumpsterSimpleRewardCell : Component
{
    const float LabelWidth = 128;

    public Text txtRewardAmount = null!;
    public GroupTransition showTransition = null!;

    BoxGraphic background = null!;

    public static DumpsterSimpleRewardCell Build(SceneObject parent, SceneObject rewardPoint)
    {
        var sign = parent.AddChild("held").SetSize(LabelWidth, 42);
        sign.Rect!.SizeDelta = new(LabelWidth, 42);
        var ground = sign.AddBackground(Theme.Tooltip);
        var text = sign.AddEmptyText(Theme.TextOnGlass with { FontSize = 15, MinFontSize = 10, Wraps = true, LineHeightFactor = 1.05f });
        text.FillParent(5);
        sign.Add<WorldPositionFollower>(follower => (follower.target, follower.screenOffset) = (rewardPoint, new(0, -24)));
        var shown = sign.AddScaleTransition();
        return sign.Add<DumpsterSimpleRewardCell>(cell => (cell.txtRewardAmount, cell.showTransition, cell.background) = (text, shown, ground));
    }

    public void FillUI(RewardValueDataWithString reward, bool isWon)
    {
        txtRewardAmount.Content = reward.rewardType switch
        {
            EnumType.ITEM => StringTables.Get(TextTables.Items, reward.rewardSubType!),
            EnumType.MYSTERY_BOX => StringTables.Get(DumpsterFeature.DumpsterTextTable, reward.rewardSubType!),
            _ => $"{HelperConvertAndFormat.GetTextIcon(reward.rewardType, reward.rewardSubType!)} {reward.value}",
        };
        background.Style = isWon ? Theme.LevelDisc with { CornerRadius = 14 } : Theme.Tooltip;
        DoShow(true);
    }

    public void DoShow(bool show)
    {
        if (show)
            showTransition.DoTween(true);
        else
            showTransition.SetState(false);
    }
}
