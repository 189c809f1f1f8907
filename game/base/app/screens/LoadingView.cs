using static Vantor.UI.StartScreenFactory;

namespace Vantor.UI;

/// <summary>
/// The progress bar, its text and the support button that are shown while the game starts. Lies above the loading picture and below the popups.
/// </summary>
public sealed record LoadingView(FillBar loadingBar, Text groupNameText, SceneObject supportButton)
{
    const float BarWidth = 560, BarHeight = 30, BarRise = 76, NameRise = 40;

    /// <param name="parent">The parent of the view. Null creates it as a root object of the scene.</param>
    public static LoadingView Build(SceneObject? parent)
    {
        var screen = Canvas.Create("loading view", CanvasSortOrder.LoadingBar, parent).Object;
        screen.Add<CanvasGroup>();
        var bar = screen.AnimatedBar(Theme.Orange, Theme.OrangeBelow, BarHeight, BarWidth, isOnDarkBackground: true);
        bar.Object.PinAt(new(0.5f, 0), new(BarWidth, BarHeight), new(0, BarRise));
        bar.text = bar.Object.Text("", Theme.TextOnGlass);
        bar.text.Object.FillParent();
        var name = screen.Text("", Theme.TextOnPicture with { Size = 17 });
        name.Object.PinAt(new(0.5f, 0), new(BarWidth, 26), new(0, NameRise));
        var support = screen.Add<UserSupport>();
        var button = screen.ActionButton(ButtonStyle.Secondary, StartUpText("support"), support.GoToEmailSupport, width: 190, height: 48, name: "support");
        button.Object.PinAt(Vector2.One, new(190, 48), new(-Theme.SpacingL, -Theme.SpacingL));
        return new LoadingView(bar, name, button.Object);
    }
}
