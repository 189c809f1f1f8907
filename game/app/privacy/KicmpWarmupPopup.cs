using static Vantor.UI.StartUpScreenFactory;

namespace Kindra.ConsentManagementPlatform.Scripts;

/// <summary>A popup that explains the consent form before the form opens.</summary>
public class KicmpWarmupPopup : Component
{
    public BaseTransition content = null!;
    public Action? continueAction;

    public void Show(Action continueAction)
    {
        this.continueAction = continueAction;
        StartRoutine(HelperCore.WaitAtLeastOneFrame(() => content.Show()));
    }

    public void HandleContinue()
    {
        var action = continueAction;
        continueAction = null;
        content.Hide();
        action?.Invoke();
    }

    public static KicmpWarmupPopup Build(SceneObject layer) =>
        layer.AddScreen<KicmpWarmupPopup>(static popup => popup.content = popup.Object.AddDialog(GetStartUpText("warmup_title"), popup.FillDialog));

    void FillDialog(SceneObject panel)
    {
        panel.AddIconMessage("globe_shield", GetStartUpText("warmup_text"));
        panel.AddActionButton(ButtonStyle.Primary, GetStartUpText("warmup_continue"), HandleContinue).PressOnEnterKey();
    }
}
