namespace Vantor;

/// <summary>The door of a storage unit and its padlock. One of several animations opens the lock.</summary>
public class AuctionDoor : Component
{
    public const string OPEN_STATE_NAME = "open";

    /// <summary>The animations that open the lock. Only one of them is active.</summary>
    public List<Animator> lockAnimators = [];

    public AddressableScriptableReference<RuntimeGameplayScriptable> runtimeGameplay = new();
    public AnimatorTransition? lockTransition;
    public AnimatorTransition doorTransition = null!;
    public List<SceneObject> lockObjects = [];

    /// <summary>True from the moment when the door begins to open until it is shut again.</summary>
    public bool IsOpen => doorTransition.hasEntered;

    protected override void OnCreated() => ChooseAnimation();

    /// <summary>Chooses the animation that will open the lock: a random one, or the one that a test auction demands.</summary>
    public void ChooseAnimation()
    {
        if (lockTransition is null)
            return;

        foreach (var animator in lockAnimators)
            animator.Object.SetActive(false);

        // -1 if no animation is demanded. The list then returns null
        var demandedIndex = runtimeGameplay.Value.Data.forceAuctionAnimations;
        var chosenAnimator = lockAnimators.ElementAtOrDefault(demandedIndex) ?? RandomUtils.GetRandomFromList(lockAnimators);
        chosenAnimator.Object.SetActive(true);
        chosenAnimator.Reset();
        lockTransition.myAnimator = chosenAnimator;
    }

    /// <summary>Shuts the door and locks it.</summary>
    public void ResetDoorTransition()
    {
        foreach (var part in lockObjects)
            part.SetActive(true);
        lockTransition?.SetState(false);
        doorTransition.SetState(false);
        ChooseAnimation();
    }

    public void SetDoorTransitionState(bool state) => doorTransition.SetState(state);

    /// <summary>Opens the door without an animation.</summary>
    public void OpenWithoutAnimation()
    {
        doorTransition.SetState(true);
        doorTransition.myAnimator!.Play(OPEN_STATE_NAME);
    }

    public void HideLock()
    {
        foreach (var part in lockObjects)
            part.SetActive(false);
    }
}
