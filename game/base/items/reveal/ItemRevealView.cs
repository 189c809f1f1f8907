namespace Vantor.UI;

/// <summary>Presents an item that a workshop has finished.</summary>
public partial class ItemRevealView : Component
{
    public GroupTransition groupTransition = null!;
    public UIItemCard itemCard = null!;
    public Animator? animator;

    /// <summary>The name of the animator's trigger that starts the animation.</summary>
    public string triggerAnimation = "reveal";

    /// <summary>True to close the view after <see cref="delayAnimation"/> seconds.</summary>
    public bool delayToCloseAnimation = true;
    public float delayAnimation = 3;
    public PlayAudioData revealItemSound = new() { audioClip = AudioList.COLLEGE_REVEAL, audioType = AudioType.SFX };

    Action? callbackAnimation;

    /// <summary>Sets the item that the view presents. The light around it has the colour of its rarity.</summary>
    /// <param name="callbackAnimation">Called once when the view closes.</param>
    public void Fill(RuntimeItemData item, Action? callbackAnimation)
    {
        this.callbackAnimation = callbackAnimation;
        itemCard.Fill(item).Forget();

        var rarityColour = HelperConvertAndFormat.GetRarityColor(item.Definition.rarity);
        var lightColour = Colour.Lerp(rarityColour, Colour.White, 0.35f);
        foreach (var ray in lightRays)
            ray.Tint = lightColour;
    }

    /// <summary>Lets the card of the next page continue what this view has shown. The page calls it when it replaces this view.</summary>
    public void ContinueOnCard(UIItemCard nextCard) => nextCard.item3DUI?.targetCamera.ContinueSwingOf(itemCard.item3DUI!.targetCamera);

    public void Open()
    {
        SetCardShown(true);
        groupTransition.Show();
        OnStartAnimation();
    }

    public void OnStartAnimation()
    {
        animator?.SetTrigger(triggerAnimation);
        Send(new TriggerAudio(revealItemSound));
        if (delayToCloseAnimation)
            StartRoutine(nameof(CloseAfterDelay), CloseAfterDelay());
    }

    System.Collections.IEnumerator CloseAfterDelay()
    {
        yield return new WaitSeconds(delayAnimation);
        Close();
    }

    /// <summary>Closes the view. The first time, this also runs the callback that was passed to <see cref="Fill"/>.</summary>
    public void Close()
    {
        StopRoutine(nameof(CloseAfterDelay));

        var callback = callbackAnimation;
        callbackAnimation = null;
        callback?.Invoke();

        // the page that has just opened shows the same card at the same place, so only the light fades out
        SetCardShown(false);
        groupTransition.Hide();
    }

    void SetCardShown(bool isShown)
    {
        itemCard.Object.SetActive(isShown);
        veil.SetActive(isShown);
    }

    public void OnEndAnimation() => Close();
}
