namespace Vantor.UI;

/// <summary>Presents an item with which a workshop has just finished, and lets the workshop go on when it closes.</summary>
public partial class ItemRevealView : Component
{
    public GroupTransition groupTransition = null!;
    public UIItemCard itemCard = null!;
    public Animator? animator;

    /// <summary>Starts the animation.</summary>
    public string triggerAnimation = "reveal";

    /// <summary>Closes by itself after <see cref="delayAnimation"/> seconds.</summary>
    public bool delayToCloseAnimation = true;
    public float delayAnimation = 3;
    public PlayAudioData revealItemSound = new() { audioClip = AudioList.COLLEGE_REVEAL, audioType = AudioType.SFX };

    Action? callbackAnimation;

    public void Fill(RuntimeItemData item, Action? callbackAnimation)
    {
        this.callbackAnimation = callbackAnimation;
        itemCard.Fill(item).Forget();
        var light = Colour.Lerp(HelperConvertAndFormat.GetRarityColor(item.Kind.rarity), Colour.White, 0.35f);
        Array.ForEach(beams, beam => beam.Tint = light);
    }

    public void Open()
    {
        groupTransition.DoTween(true);
        OnStartAnimation();
    }

    public void OnStartAnimation()
    {
        animator?.SetTrigger(triggerAnimation);
        Send(new TriggerAudio(revealItemSound));
        if (delayToCloseAnimation)
            StartRoutine(nameof(Close), CloseLater());

        System.Collections.IEnumerator CloseLater()
        {
            yield return new WaitSeconds(delayAnimation);
            Close();
        }
    }

    /// <summary>Hides the view; its owner goes on, once.</summary>
    public void Close()
    {
        StopRoutine(nameof(Close));
        var next = callbackAnimation;
        callbackAnimation = null;
        next?.Invoke();
        groupTransition.DoTween(false);
    }

    public void OnEndAnimation() => Close();
}
