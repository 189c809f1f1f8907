namespace Vantor;

/// <summary>References to the parts of a pin: its sign, labels, icons and camera.</summary>
public class GameplayPinReferencesComponent : Component
{
    /// <summary>Scales with the distance of the camera.</summary>
    public SceneObject pinParent = null!;

    /// <summary>Hides the pin while another one is highlighted.</summary>
    public BaseTransition pinScaleTransition = null!;

    /// <summary>Shows the pin, or hides it when it isn't on the map.</summary>
    public BaseTransition pinTransition = null!;

    /// <summary>Greys out a pin that can't be played.</summary>
    public OverrideMaterialController overrideMaterial = null!;
    public Sprite2DButton button = null!;

    /// <summary>Camera that shows only this pin.</summary>
    public VirtualCamera pinCamera = null!;

    /// <summary>Position of the pin on the screen while this camera is active, beside the panel.</summary>
    public Vector2 mapPinCameraOffset = new(0.71f, 0.33f);

    /// <summary>House behind the sign.</summary>
    public ModelView landmark = null!;
    public ModelView sign = null!;

    /// <summary>Point above the house where the picture of the place is shown.</summary>
    public SceneObject roofPoint = null!;

    /// <summary>Point below which the labels are shown.</summary>
    public SceneObject labelPoint = null!;
    public List<PinEffectState> pinEffectStates = [];
    public SceneObject textUpgradeFeedback = null!;
    public Image pinIcon = null!;
    public SceneObject contentLabelName = null!;
    public Text labelName = null!;
    public SceneObject contentInvestmentText = null!;
    public Text investmentText = null!;
    public Dictionary<InvestmentType, Colour> investmentDictionaryColors = new()
    {
        [InvestmentType.LOW] = Colour.FromHex("00FF00"),
        [InvestmentType.MEDIUM] = Colour.FromHex("FFEB04"),
        [InvestmentType.HIGH] = Colour.FromHex("FF0000"),
    };
    public SceneObject contentCountText = null!;
    public UpdatableValue countText = null!;

    /// <summary>Icon that says what is counted.</summary>
    public Image countIcon = null!;
    public SceneObject contentBarCount = null!;

    /// <summary>Its horizontal scale is the progress, from 0 to 1.</summary>
    public SceneObject barCount = null!;
    public SceneObject contentBlockedLevel = null!;
    public Text blockedLevelText = null!;
    public SceneObject contentBlocked = null!;
    public TimerUI startsInTimer = null!, endsInTimer = null!;
    public Animator pinAnimator = null!;

    /// <summary>Reports the moment of an upgrade animation at which the pin's state changes.</summary>
    public AnimationEventListener animationEvent = null!;

    /// <summary>Icons that mark a new pin and a reward that can be collected.</summary>
    public SceneObject newNotification = null!, genericNotification = null!;

    /// <summary>Character of the mission that leads to this pin.</summary>
    public UICharacter missionNotification = null!;
    public SceneObject trailCountGroup = null!;
    public Text trailNumberText = null!;
    public Image cityImage = null!;
    public SceneObject[] newAvailableHighlights = [];

    /// <summary>Shown when the player has collected the reward of the scavenge hunt.</summary>
    public SceneObject completeCheck = null!;
    public Colour currentPinColor = Colour.White, notCurrentPinColor = Colour.White;
    public SceneObject goldenBorder = null!;

    /// <summary>Objects that are hidden while the picture of the place is shown.</summary>
    public SceneObject[] disableOnSelect = [];

    Action? clickCallback, startsInTimeUpCallback, endsInTimeUpCallback;

    public void SetCallbacks(Action click, Action startsInTimeUp, Action endsInTimeUp, Action upgradeAnimationEvent)
    {
        clickCallback = click;
        startsInTimeUpCallback = startsInTimeUp;
        endsInTimeUpCallback = endsInTimeUp;
        animationEvent.SetCallback(upgradeAnimationEvent);
    }

    public void OnClickPin() => clickCallback?.Invoke();

    public void OnStartsInTimeUp() => startsInTimeUpCallback?.Invoke();

    public void OnEndsInTimeUp() => endsInTimeUpCallback?.Invoke();
}

/// <summary>An effect around a pin, such as fire, and the type that shows it.</summary>
public sealed record PinEffectState(PinEffectStateType pinEffectStateType, SceneObject effect);

/// <summary>Animations of a pin.</summary>
public enum PinAnimation
{
    ENABLE = 0,
    UPGRADE = 1,
    IDLE = 2,
    HIDE = 3,
}
