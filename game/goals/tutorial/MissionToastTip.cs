namespace Vantor;

/// <summary>The pinned goal is reached, and its reward waits.</summary>
public class MissionToastTip : TipComponent
{
    public PinnedToastNotificationController toastsController = null!;

    protected override void OnCreated() => toastsController.OnToastChange += LookAgain;

    protected override void OnDestroyed() => toastsController.OnToastChange -= LookAgain;

    void LookAgain() => controller?.UpdateNotificationState();

    public override bool CheckActiveTip() => toastsController.Shown is { IsReady: true };

    public static void Build(SceneObject board, PinnedToastNotificationController pinned)
    {
        var place = board.Child("tip");
        var tip = place.Add<MissionToastTip>(one =>
        {
            one.toastsController = pinned;
            one.enableTipFeedbacks = place.GloveOn(() => pinned.Shown?.CollectButton.Object);
        });
        place.Add<TipsNotificationTriggerComponent>(trigger => trigger.tipComponents = [tip]);
    }
}
