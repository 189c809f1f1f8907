namespace Vantor.UI;

/// <summary>A label above a bin that names the bin's reward.</summary>
public sealed class DumpsterSimpleRewardCell : Component
{
    const float LabelWidth = 128, LabelHeight = 42;

    public Text txtRewardAmount = null!;
    public GroupTransition showTransition = null!;

    BoxGraphic background = null!;

    /// <summary>Builds the label that names the reward of a bin. It is hidden until the bin is opened.</summary>
    /// <param name="rewardPoint">The point above the bin at which the reward floats. The label is just below it.</param>
    public static DumpsterSimpleRewardCell Build(SceneObject parent, SceneObject rewardPoint)
    {
        var label = parent.AddChild("held").SetFixedSize(LabelWidth, LabelHeight);
        var background = label.AddBackground(Theme.Tooltip);
        var text = label.AddEmptyText(Theme.TextOnGlass with { FontSize = 15, MinFontSize = 10, Wraps = true, LineHeightFactor = 1.05f });
        text.FillParent(5);
        label.Add<WorldPositionFollower>(follower =>
        {
            follower.target = rewardPoint;
            follower.screenOffset = new(0, -24);
        });

        var transition = label.AddScaleTransition();
        return label.Add<DumpsterSimpleRewardCell>(cell =>
        {
            cell.txtRewardAmount = text;
            cell.showTransition = transition;
            cell.background = background;
        });
    }

    /// <param name="isWon">True if the player has found the reward, false if it was in another bin.</param>
    public void FillUI(RewardValueDataWithString reward, bool isWon)
    {
        txtRewardAmount.Content = reward.rewardType switch
        {
            EnumType.ITEM => StringTables.Get(TextTables.Items, reward.rewardSubType!),
            EnumType.MYSTERY_BOX => StringTables.Get(DumpsterFeature.DumpsterTableName, reward.rewardSubType!),
            _ => $"{HelperConvertAndFormat.GetTextIcon(reward.rewardType, reward.rewardSubType!)} {reward.value}",
        };

        // the reward that the player has found has an orange label, and all others have a dark one
        background.Style = isWon ? Theme.LevelDisc with { CornerRadius = 14 } : Theme.Tooltip;
        DoShow(show: true);
    }

    /// <summary>Shows the label with an animation, or hides it immediately.</summary>
    public void DoShow(bool show)
    {
        if (show)
            showTransition.Show();
        else
            showTransition.SetState(false);
    }
}
