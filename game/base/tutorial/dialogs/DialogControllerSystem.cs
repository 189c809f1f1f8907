namespace Vantor.DialogSystem;

/// <summary>Plays scripted conversations, one at a time. Shows their portraits and speech balloons, and points at the objects that a line is about.</summary>
public partial class DialogControllerSystem : Component
{
    const float TIME_HIDE_CHARACTERS = 0.2f, LetterboxSeconds = 0.3f, PortraitChangeSeconds = 0.1f, DespawnSeconds = 1;

    readonly Listeners listeners = new();
    readonly ObjectPool<CharacterDialogView> portraitPool = new();
    readonly ObjectPool<BalloonDialogView> balloonPool = new();
    readonly Dictionary<CharacterType, CharacterDialogView> shownPortraits = [];

    Routine? playRoutine;

    /// <summary>The parents of the balloons and of the portraits.</summary>
    public SceneObject contentDialogs = null!, contentCharacters = null!;

    /// <summary>The invisible area that blocks all input while the conversation is being animated.</summary>
    public CanvasGroup blockRaycastsCanvasGroup = null!;
    public BaseTransition letterboxTransition = null!, fadeTransition = null!;
    public Dictionary<BalloonPositionType, AnchoredRect> balloonPositions = [];
    public Dictionary<CharacterPositionType, AnchoredRect> characterPositions = [];

    /// <summary>The conversation that is playing, or null.</summary>
    public DialogSettings? currentDialog { get; private set; }

    protected override void OnCreated() => listeners.Add<TriggerDialog>(StartDialog).Add<TriggerStopDialogue>(StopDialog);

    protected override void OnDestroyed() => listeners.RemoveAll();

    void StartDialog(TriggerDialog request)
    {
        if (currentDialog is null)
            playRoutine = StartRoutine(Play(request.dialogSettings));
        else
            VtrLogger.LogException("There is already a tutorial going on!");
    }

    void StopDialog(TriggerStopDialogue request)
    {
        if (currentDialog == request.dialogSettings)
            playRoutine?.Stop();
    }

    void SetInputBlocked(bool isBlocked) => blockRaycastsCanvasGroup.CatchesTouches = isBlocked;

    /// <summary>Plays a whole conversation, and removes everything that it has shown.</summary>
    IEnumerator Play(DialogSettings dialog)
    {
        currentDialog = dialog;
        try
        {
            foreach (var scene in dialog.dialogList)
            {
                yield return PrepareScene(scene);
                yield return PlayScene(dialog, scene);

                SetInputBlocked(true);
                yield return new WaitSeconds(scene.delayExit);
                SetInputBlocked(false);
            }

            SetInputBlocked(true);
            yield return HideAllPortraits();
            yield return new WaitSeconds(TIME_HIDE_CHARACTERS);
        }
        finally
        {
            // this also runs if the conversation is stopped early, or ends with an exception
            RemovePortraitsAndBalloons();
            letterboxTransition.Hide();
            fadeTransition.Hide();
            SetInputBlocked(false);

            currentDialog = null;
            dialog.OnDialogueClose();
            EventManager.InstanceOrNull?.DispatchEvent(new OnDialogueClose());
        }
    }

    /// <summary>Shows or hides the black bars and the dark overlay, as the scene requires it. Blocks all input during this time.</summary>
    IEnumerator PrepareScene(DialogSettingsData scene)
    {
        SetInputBlocked(true);
        yield return new WaitSeconds(scene.delayStart);
        letterboxTransition.DoTween(scene.enableLetterbox);
        fadeTransition.DoTween(scene.enableFade);
        if (scene.enableLetterbox || scene.enableFade)
            yield return new WaitSeconds(LetterboxSeconds);
        SetInputBlocked(false);
    }

    void RemovePortraitsAndBalloons()
    {
        foreach (var speaker in shownPortraits.Values)
        {
            portraitPool.Despawn(speaker, delay: DespawnSeconds);
            speaker.Hide();
        }

        shownPortraits.Clear();
        balloonPool.DespawnAll();
    }

    /// <summary>Changes the portraits, and then shows the balloons one after another.</summary>
    IEnumerator PlayScene(DialogSettings dialog, DialogSettingsData scene)
    {
        if (scene.hideAllCharacters)
            yield return HideAllPortraits();

        // all portraits change at the same time
        var portraitChanges = Array.ConvertAll(scene.dialogCharacters, change => StartRoutine(ChangePortrait(change)));
        foreach (var portraitChange in portraitChanges)
            yield return portraitChange;

        foreach (var balloon in scene.balloonSettings)
            yield return PlayBalloon(dialog, balloon);
    }

    // --- characters

    /// <summary>Shows, hides or moves the portrait of a character.</summary>
    IEnumerator ChangePortrait(CharacterDialogSettings change)
    {
        switch (change.transitionType)
        {
            case CharacterTransitionType.SHOW:
                yield return new WaitSeconds(change.delayToShow);
                yield return ShowPortrait(change);
                break;
            case CharacterTransitionType.HIDE:
                yield return HidePortrait(change.characterType, isReplaced: false);
                break;
            case CharacterTransitionType.TRANSITION when shownPortraits.TryGetValue(change.characterType, out var speaker):
                MovePortrait(speaker, change);
                break;
        }
    }

    /// <summary>Animates the position and size of a portrait. The conversation doesn't wait for this.</summary>
    static void MovePortrait(CharacterDialogView speaker, CharacterDialogSettings change)
    {
        var endPosition = speaker.Rect.AnchoredPosition + change.offset;
        speaker.Object.TweenScale(new(change.scale, 1), change.transitionTime, Ease.Linear);
        TweenAnchoredPosition(speaker.Rect, endPosition, change.transitionTime, Ease.Linear);
    }

    /// <summary>Starts an animation that moves an element relative to its anchor.</summary>
    static ValueTween<Vector2> TweenAnchoredPosition(AnchoredRect rect, Vector2 to, float seconds, Ease ease) =>
        new(rect, () => rect.AnchoredPosition, to, position => rect.AnchoredPosition = position, Vector2.Lerp) { Seconds = seconds, Ease = ease };

    /// <summary>Shows a character. If it is already visible with another expression, replaces its portrait.</summary>
    IEnumerator ShowPortrait(CharacterDialogSettings change)
    {
        if (shownPortraits.TryGetValue(change.characterType, out var previousPortrait))
        {
            if (previousPortrait.expressionType == change.expressionType)
                yield break;

            // the old portrait disappears while the new one appears
            StartRoutine(HidePortrait(change.characterType, isReplaced: true));
            yield return new WaitSeconds(PortraitChangeSeconds);
        }

        var speaker = portraitPool.Spawn(CharacterDialogView.Template, contentCharacters);
        shownPortraits[change.characterType] = speaker;
        PlacePortrait(speaker.Rect, change.characterPositionType, change.offset, change.scale);
        yield return speaker.Fill(change);
        speaker.Show();
    }

    /// <summary>Hides the portrait of a character. Does nothing if the character isn't shown.</summary>
    /// <param name="isReplaced">True if the character appears again at once, with another expression.</param>
    IEnumerator HidePortrait(CharacterType character, bool isReplaced)
    {
        if (!shownPortraits.Remove(character, out var portrait))
            yield break;

        // the delay is longer than the following animation
        portraitPool.Despawn(portrait, delay: DespawnSeconds);
        if (isReplaced)
            portrait.FadeOut();
        else
            portrait.Hide();
        yield return new WaitSeconds(TIME_HIDE_CHARACTERS);
    }

    IEnumerator HideAllPortraits()
    {
        foreach (var character in shownPortraits.Keys.ToArray())
            yield return HidePortrait(character, isReplaced: false);
    }

    // --- balloons

    /// <summary>Shows a balloon, and all lines that its character says in it.</summary>
    IEnumerator PlayBalloon(DialogSettings dialog, BalloonSettingsData settings)
    {
        var balloon = SpawnHiddenBalloon(settings);

        // block taps while the balloon's portrait is loading
        SetInputBlocked(true);
        yield return balloon.Fill(settings);
        SetInputBlocked(false);

        // emphasise the portrait of the speaker, and darken the others
        var speaker = settings.targetCharacter;
        foreach (var portrait in shownPortraits.Values)
            portrait.EmphasiseOrDarken(speaker);

        // the balloon only needs a portrait of its own if the speaker isn't visible yet
        var isSpeakerVisible = balloon.FindSpeakerOnScreen(speaker) is not null;
        balloon.SetPortraitVisible(!isSpeakerVisible);
        balloon.Show();
        foreach (var line in settings.dialogues)
            yield return PlayLine(dialog, line, balloon);

        balloon.Hide();
        balloonPool.Despawn(balloon, delay: DespawnSeconds);
    }

    /// <summary>Takes a balloon from the pool, and places it as the settings say.</summary>
    BalloonDialogView SpawnHiddenBalloon(BalloonSettingsData settings)
    {
        var balloon = balloonPool.Spawn(BalloonDialogView.TemplatesByType[settings.ballonType], contentDialogs);
        balloon.Object.SetActive(false);
        PlaceBalloon(balloon.Rect, settings.balloonPosition, settings.offset, settings.scale);

        var hasOwnSize = settings.overrideSizeDelta;
        if (hasOwnSize)
            balloon.Rect.SizeDelta = settings.sizeDelta;
        return balloon;
    }

    /// <summary>Shows one line, until the player has read it or has tapped the object at which it points.</summary>
    IEnumerator PlayLine(DialogSettings dialog, Dialogue line, BalloonDialogView balloon)
    {
        // the tutorial gets this event, and can now set the objects at which the line points
        dialog.OnSetDialogue(line);

        balloon.SetText(line.dialogueText.GetText());
        balloon.PlayVoice().Forget();

        var effect = line.hasTarget ? PointAtTarget(line, balloon) : null;
        try
        {
            // some lines only end when the player has tapped the object
            if (effect is not null && line.triggerType == TriggerDialogType.TARGET)
                yield return effect.WaitEndEffect();
            else
                yield return WaitUntilRead(line, balloon);
        }
        finally
        {
            effect?.ReleaseIfRunning();
        }
    }

    /// <summary>Waits until a trigger of the line fires, usually a tap, while the whole text is visible.</summary>
    IEnumerator WaitUntilRead(Dialogue line, BalloonDialogView balloon)
    {
        while (true)
        {
            var triggers = TriggerSystem.GetTriggers(line.triggersSettings, new(this, Object));
            yield return TriggerSystem.WaitAnyTrigger(triggers);

            var isWholeTextVisible = !balloon.CanSkip();
            if (isWholeTextVisible)
                yield break;

            // this tap only shows the rest of the text
            balloon.SkipText();
        }
    }

    /// <summary>Shows the effects that point at the line's objects. If the settings require it, the balloon moves to the first object.</summary>
    TriggerObjectEffect PointAtTarget(Dialogue line, BalloonDialogView balloon)
    {
        var targets = line.targetsSettings;
        var firstTarget = targets.targetSettingsData.FirstOrDefault();
        if (line.followTarget && firstTarget is not null)
            MoveBalloonToTarget(firstTarget, line, balloon);

        var pointingEffects = new TriggerObjectEffect(targets);
        pointingEffects.DispatchEvent();
        return pointingEffects;
    }

    /// <summary>Hides the balloon, and adds an effect that shows it beside the target as soon as the target is found.</summary>
    void MoveBalloonToTarget(TargetObjectSettingsData target, Dialogue line, BalloonDialogView balloon)
    {
        balloon.Object.SetActive(false);
        SetInputBlocked(true);

        var balloonEffect = new FollowEffectSettings { followObject = balloon.Rect, transformEffect = line.followPosition };
        balloonEffect.OnInitializeEffectEvent += ShowBalloon;
        ReplaceFollowEffect(target, balloonEffect);

        // called when the target is found
        void ShowBalloon()
        {
            SetInputBlocked(false);
            balloon.Show();
        }
    }

    /// <summary>Adds a follow effect to the effects at a target. Removes the one that is left if the same line was shown before.</summary>
    static void ReplaceFollowEffect(TargetObjectSettingsData target, FollowEffectSettings newEffect)
    {
        var otherEffects = target.effectSettings.Where(static effect => effect is not FollowEffectSettings);
        target.effectSettings = [.. otherEffects, newEffect];
    }

    // --- positions

    /// <summary>Moves a portrait to one of the positions for portraits.</summary>
    void PlacePortrait(AnchoredRect portrait, CharacterPositionType position, Vector2 offset, Vector2 scale) =>
        SetRectTransformValues(portrait, position, offset, scale);

    /// <summary>Moves a speech balloon to one of the positions for balloons.</summary>
    public void PlaceBalloon(AnchoredRect balloon, BalloonPositionType position, Vector2 offset, Vector2 scale) =>
        SetRectTransformValues(balloon, position, offset, scale);

    /// <summary>Does the same as <see cref="PlacePortrait"/>.</summary>
    public void SetRectTransformValues(AnchoredRect rect, CharacterPositionType position, Vector2 offset, Vector2 scale) =>
        SetPlacement(rect, characterPositions[position], offset, scale);

    /// <summary>Does the same as <see cref="PlaceBalloon"/>.</summary>
    public void SetRectTransformValues(AnchoredRect rect, BalloonPositionType position, Vector2 offset, Vector2 scale) =>
        SetPlacement(rect, balloonPositions[position], offset, scale);

    static void SetPlacement(AnchoredRect rect, AnchoredRect reference, Vector2 offset, Vector2 scale)
    {
        rect.Object.LocalScale = new(scale, 1);
        rect.Placement = reference.Placement with { AnchoredPosition = reference.AnchoredPosition + offset };
    }
}
