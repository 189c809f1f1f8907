namespace Vantor;

/// <summary>Calls its callbacks when one of the listed tutorials starts and when it ends.</summary>
public class TutorialObject : Component
{
    readonly Listeners listeners = new();
    bool tutorialIsPlaying;

    public List<TutorialVersion> versions = [];
    public CallbackList OnEnterTutorial = new(), OnExitTutorial = new();

    protected override void OnStarted()
    {
        listeners.Add<OnTutorialChange>(_ => CheckTutorial());
        CheckTutorial();
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    void CheckTutorial()
    {
        var wasPlaying = tutorialIsPlaying;
        tutorialIsPlaying = versions.Exists(static version => HelperCore.CheckTutorialVersion(version.tutorialStageType, version.versionType));
        if (tutorialIsPlaying && !wasPlaying)
            OnEnterTutorial.Invoke();
        else if (wasPlaying && !tutorialIsPlaying)
            OnExitTutorial.Invoke();
    }

    /// <summary>A tutorial stage for which the component waits.</summary>
    public class TutorialVersion
    {
        public TutorialStageType tutorialStageType;

        /// <summary>The version of the tutorial stage. NONE matches every version.</summary>
        public TutorialVersionType versionType = TutorialVersionType.NONE;
    }
}
