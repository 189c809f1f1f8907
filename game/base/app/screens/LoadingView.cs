using static Vantor.UI.StartUpScreenFactory;

namespace Vantor.UI;

/// <summary>
/// The progress bar, its text and the support button that are shown while the game starts. Lies above the loading picture and below the popups.
/// </summary>
public sealed record LoadingView(FillBar loadingBar, Text groupNameText, SceneObject supportButton)
{
    const float BarWidth = 560, BarHeight = 30, BarBottomMargin = 76, NameBottomMargin = 40;

    /// <param name="parent">The parent of the view. Null creates it as a root object of the scene.</param>
    public static LoadingView Build(SceneObject? parent)
    {
        var screen = Canvas.Create("loading view", CanvasSortOrder.LoadingBar, parent).Object;
        screen.Add<CanvasGroup>();
        var bar = AddLoadingBar(screen);

        // this text below the bar says what is being loaded
        var groupName = screen.AddEmptyText(Theme.TextOnPicture with { FontSize = 17 });
        groupName.PinAt(Anchor.Bottom, size: new(BarWidth, 26), offset: new(0, NameBottomMargin));

        var supportButton = AddSupportButton(screen);
        return new LoadingView(bar, groupName, supportButton);
    }

    static FillBar AddLoadingBar(SceneObject screen)
    {
        var bar = screen.AddAnimatedProgressBar(Theme.Orange, Theme.OrangeBottom, BarHeight, BarWidth, isOnDarkBackground: true);
        bar.PinAt(Anchor.Bottom, size: new(BarWidth, BarHeight), offset: new(0, BarBottomMargin));
        bar.text = bar.Object.AddEmptyText(Theme.TextOnGlass);
        bar.text.FillParent();
        return bar;
    }

    static SceneObject AddSupportButton(SceneObject screen)
    {
        const float width = 190, height = 48;
        var support = screen.Add<UserSupport>();
        var button = screen.AddActionButton(ButtonStyle.Secondary,
            GetStartUpText("support"), support.GoToEmailSupport, width: width, height: height, name: "support");
        button.PinAt(Anchor.TopRight, size: new(width, height), offset: new(-Theme.SpacingL, -Theme.SpacingL));
        return button.Object;
    }
}
