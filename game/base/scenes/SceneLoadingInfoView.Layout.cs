namespace Vantor.SceneLoading;

public partial class SceneLoadingInfoView
{
    /// <summary>Builds the view like the loading screen of the game's start, but without its button.</summary>
    /// <param name="parent">The parent of the view. Null creates it as a root object of the scene.</param>
    public static SceneLoadingInfoView Build(SceneObject? parent)
    {
        var (bar, description, supportButton) = LoadingView.Build(parent);
        supportButton.SetActive(false);

        // the whole screen fades in and out, and is hidden at first
        var screen = bar.Object.Parent!;
        screen.Add<CanvasGroup>();
        var fade = screen.Add<CanvasGroupTransition>();
        var transition = screen.Add<GroupTransition>(group => group.groups = [fade]);
        transition.SetState(false);

        return screen.Add<SceneLoadingInfoView>(view =>
        {
            view.groupTransition = transition;
            view.descriptionText = description;
            view.progressBarText = bar.text!;
            view.progressBar = bar;
        });
    }
}
