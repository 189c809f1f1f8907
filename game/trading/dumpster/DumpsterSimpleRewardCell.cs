namespace Vantor.UI;

/// <summary>A label above a bin that names the bin's reward.</summary>
public sealed class DumpsterSimpleRewardCell : Component
{
    const float Width = 128;

    public Text txtRewardAmount = null!;
    public GroupTransition showTransition = null!;

    BoxGraphic ground = null!;

    public static DumpsterSimpleRewardCell Build(SceneObject parent, SceneObject rewardPoint)
    {
        var sign = parent.Child("held").SetSize(Width, 42);
        sign.Rect!.SizeDelta = new(Width, 42);
        var ground = sign.AddBackground(Theme.Tip);
        var text = sign.Text("", Theme.TextOnGlass with { Size = 15, MinSize = 10, Wraps = true, LineHeight = 1.05f });
        text.Object.FillParent(5);
        sign.Add<WorldPositionFollower>(follower => (follower.target, follower.offset) = (rewardPoint, new(0, -24)));
        var shown = sign.AddScaleTransition();
        shown.SetState(false);
        return sign.Add<DumpsterSimpleRewardCell>(cell => (cell.txtRewardAmount, cell.showTransition, cell.ground) = (text, shown, ground));
    }

    public void FillUI(RewardValueDataWithString reward, bool isWon)
    {
        txtRewardAmount.Content = reward.rewardType switch
        {
            EnumType.ITEM => StringTables.Get(Texts.Items, reward.rewardSubType!),
            EnumType.MYSTERY_BOX => StringTables.Get(DumpsterFeature.Texts, reward.rewardSubType!),
            _ => $"{HelperConvertAndFormat.GetTextIcon(reward.rewardType, reward.rewardSubType!)} {reward.value}",
        };
        ground.Style = isWon ? Theme.LevelDisc with { Radius = 14 } : Theme.Tip;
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
