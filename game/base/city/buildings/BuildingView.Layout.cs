namespace Vantor;

public partial class BuildingView
{
    /// <summary>The effect of a tap on the building.</summary>
    public FeedbacksSystem? clickBuildingFeedback;

    /// <summary>The effect while the server processes a change of the building.</summary>
    public FeedbacksSystem? startEditModelFeedbacks;

    /// <summary>A bounce of the building's model. A model that has just replaced an old one springs up from the ground.</summary>
    FeedbacksSystem? bounceFeedbacks;

    /// <summary>The effect when the changed model becomes visible.</summary>
    public FeedbacksSystem? endEndEditModelFeedbacks;

    /// <summary>The additional effect when a new or repaired building is finished.</summary>
    FeedbacksSystem? finishedFeedbacks;

    /// <summary>The effect when an upgrade of the building is completed.</summary>
    public FeedbacksSystem? upgradeEditModelFeedbacks;

    /// <summary>The effect during a small upgrade within the building's level (a minor level).</summary>
    public FeedbacksSystem? minorUpgradeFeedbacks;

    public PlayAudioData collectSound = new() { audioClip = AudioList.BUILDING_RENT_COLLECT };

    /// <summary>Creates the object that shows a building in the city. The caller sets the building's data afterwards.</summary>
    public static T Build<T>(SceneObject parent) where T : BuildingView, new() => Build<T, UIBuildingView>(parent);

    /// <summary>Creates the object that shows a building in the city, with a sign above it.</summary>
    /// <typeparam name="T">The type of the building.</typeparam>
    /// <typeparam name="TSign">The type of its sign.</typeparam>
    public static T Build<T, TSign>(SceneObject parent) where T : BuildingView, new() where TSign : UIBuildingView, new()
    {
        var building = new SceneObject("building", parent);
        var modelParent = new SceneObject("model", building);
        var sign = building.Add<TSign>();
        return building.Add<T>(view =>
        {
            view.buildingPivot = modelParent;
            view.uIBuildingView = sign;
            sign.buildingView = view;
            view.AddName();
            view.AddEffects();
        });
    }

    /// <summary>Adds the building's name, which is visible while the player moves the camera.</summary>
    void AddName() => Object.Add<UINameBuildingView>(name =>
    {
        name.buildingView = this;
        name.showInCameraState = CameraState.MOVE;
    });

    /// <summary>Adds the movements, particles and sounds that the building shows when something happens to it.</summary>
    void AddEffects()
    {
        // when the player taps the building
        clickBuildingFeedback = Object.AddFeedbackEffects(
            new BounceFeedback(this),
            BuildingFeedbackFactory.CreateDust(this),
            new AudioFeedback(AudioList.BUTTON_CLICK));

        // while the building waits for the server's answer to a change
        startEditModelFeedbacks = Object.AddFeedbackEffects(new ParticlesFeedback(Object, BuildingFeedbackFactory.ConstructionDust));

        // when the building has got another model or other colours
        bounceFeedbacks = Object.AddFeedbackEffects(new BounceFeedback(this));

        // when the change is complete
        endEndEditModelFeedbacks = Object.AddFeedbackEffects(
            BuildingFeedbackFactory.CreateDust(this),
            new BuildingFinishedFeedback(this, BuildingFeedbackFactory.CreateSparkles(this), new AudioFeedback(AudioList.REPAIR_SUCCESS)));

        // when a new or repaired building is finished
        finishedFeedbacks = Object.AddFeedbackEffects(BuildingFeedbackFactory.CreateConfetti(this));

        // when the building has reached a new major level
        upgradeEditModelFeedbacks = Object.AddFeedbackEffects(
            new BounceFeedback(this),
            BuildingFeedbackFactory.CreateConfetti(this),
            new AudioFeedback(AudioList.BUILD_UPGRADE));

        // while the player is buying minor levels
        minorUpgradeFeedbacks = Object.AddFeedbackEffects(
            new BounceFeedback(this, repeats: true),
            BuildingFeedbackFactory.CreateDust(this));
    }
}
