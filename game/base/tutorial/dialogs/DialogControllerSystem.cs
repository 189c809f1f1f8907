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

    public SceneObject contentDialogs = null!, contentCharacters = null!;

    /// <summary>The invisible area that blocks all input while the conversation is being animated.</summary>
    public CanvasGroup blockRaycastsCanvasGroup = null!;
    public BaseTransition letterboxTransition = null!, fadeTransition = null!;
    public Dictionary<BalloonPositionType, AnchoredRect> balloonPositions = [];
    public Dictionary<CharacterPositionType, AnchoredRect> characterPositions = [];

    public DialogSettings? currentDialog { get; private set; }

    protected override void OnCreated() => listeners
        .Add<TriggerDialog>(request =>
        {
            if (currentDialog is null)
                playRoutine = StartRoutine(Play(request.dialogSettings));
            else
                VtrLogger.LogException("There is already a tutorial going on!");
        })
        .Add<TriggerStopDialogue>(stop =>
        {
            if (currentDialog == stop.dialogSettings)
                playRoutine?.Stop();
        });

    protected override void OnDestroyed() => listeners.RemoveAll();

    void SetInputBlocked(bool isBlocked) => blockRaycastsCanvasGroup.CatchesTouches = isBlocked;

    IEnumerator Play(DialogSettings dialog)
    {
        currentDialog = dialog;
        try
        {
            foreach (var scene in dialog.dialogList)
            {
                SetInputBlocked(true);
                yield return new WaitSeconds(scene.delayStart);
                letterboxTransition.DoTween(scene.enableLetterbox);
                fadeTransition.DoTween(scene.enableFade);
                if (scene.enableLetterbox || scene.enableFade)
                    yield return new WaitSeconds(LetterboxSeconds);
                SetInputBlocked(false);
                yield return Play(dialog, scene);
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
            // remove the portraits and balloons in this finally block, so that they also disappear if the conversation ends with an exception
            foreach (var speaker in shownPortraits.Values)
                portraitPool.Despawn(speaker);
            shownPortraits.Clear();
            balloonPool.DespawnAll();
            letterboxTransition.DoTween(false);
            fadeTransition.DoTween(false);
            SetInputBlocked(false);
            currentDialog = null;
            dialog.OnDialogueClose();
            EventManager.InstanceOrNull?.DispatchEvent(new OnDialogueClose());
        }
    }

    IEnumerator Play(DialogSettings dialog, DialogSettingsData scene)
    {
        if (scene.hideAllCharacters)
            yield return HideAllPortraits();
        foreach (var change in scene.dialogCharacters.Select(change => StartRoutine(ChangePortrait(change))).ToArray())
            yield return change;
        foreach (var balloon in scene.balloonSettings)
            yield return Play(dialog, balloon);
    }

    // --- characters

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
                var speakerRect = speaker.Rect;
                speaker.Object.TweenScale(new(change.scale, 1), change.transitionTime, Ease.Linear);
                _ = new ValueTween<Vector2>(speakerRect, () => speakerRect.AnchoredPosition, speakerRect.AnchoredPosition + change.offset,
                    value => speakerRect.AnchoredPosition = value, Vector2.Lerp)
                {
                    Seconds = change.transitionTime,
                    Ease = Ease.Linear,
                };
                break;
        }
    }

    IEnumerator ShowPortrait(CharacterDialogSettings change)
    {
        if (shownPortraits.TryGetValue(change.characterType, out var previousSpeaker))
        {
            if (previousSpeaker.expressionType == change.expressionType)
                yield break;
            StartRoutine(HidePortrait(change.characterType, isReplaced: true));
            yield return new WaitSeconds(PortraitChangeSeconds);
        }

        var speaker = shownPortraits[change.characterType] = portraitPool.Spawn(CharacterDialogView.Template, contentCharacters);
        SetRectTransformValues(speaker.Rect, change.characterPositionType, change.offset, change.scale);
        yield return speaker.Fill(change);
        speaker.Show();
    }

    IEnumerator HidePortrait(CharacterType character, bool isReplaced)
    {
        if (!shownPortraits.Remove(character, out var speaker))
            yield break;
        portraitPool.Despawn(speaker, DespawnSeconds);
        if (isReplaced)
            speaker.HideAppear();
        else
            speaker.Hide();
        yield return new WaitSeconds(TIME_HIDE_CHARACTERS);
    }

    IEnumerator HideAllPortraits()
    {
        foreach (var character in shownPortraits.Keys.ToArray())
            yield return HidePortrait(character, isReplaced: false);
    }

    // --- balloons

    IEnumerator Play(DialogSettings dialog, BalloonSettingsData settings)
    {
        var balloon = balloonPool.Spawn(BalloonDialogView.TemplatesByType[settings.ballonType], contentDialogs);
        balloon.Object.SetActive(false);
        SetRectTransformValues(balloon.Rect, settings.balloonPosition, settings.offset, settings.scale);
        if (settings.overrideSizeDelta)
            balloon.Rect.SizeDelta = settings.sizeDelta;
        SetInputBlocked(true);
        yield return balloon.Fill(settings);
        SetInputBlocked(false);
        foreach (var speaker in shownPortraits.Values.ToArray())
            speaker.CheckIsTarget(settings.targetCharacter);
        balloon.ShowPortraitIfHidden(settings.targetCharacter);
        balloon.Show();
        foreach (var line in settings.dialogues)
            yield return Play(dialog, line, balloon);
        balloon.Hide();
        balloonPool.Despawn(balloon, DespawnSeconds);
    }

    IEnumerator Play(DialogSettings dialog, Dialogue line, BalloonDialogView balloon)
    {
        dialog.OnSetDialogue(line);
        balloon.SetText(line.dialogueText.GetText());
        balloon.PlayVoice().Forget();
        var effect = line.hasTarget ? PointAtTarget(line, balloon) : null;
        try
        {
            if (effect is not null && line.triggerType == TriggerDialogType.TARGET)
                yield return effect.WaitEndEffect();
            else
                for (var isRead = false; !isRead;)
                {
                    yield return TriggerSystem.WaitAnyTrigger(TriggerSystem.GetTriggers(line.triggersSettings, new(this, Object)));
                    // the first tap shows the whole text of the line; the next tap ends the line
                    isRead = !balloon.CanSkip();
                    if (!isRead)
                        balloon.SkipText();
                }
        }
        finally
        {
            if (effect is { effectIsEnded: false } && EventManager.InstanceOrNull is not null)
                effect.ReleaseEffect();
        }
    }

    TriggerObjectEffect PointAtTarget(Dialogue line, BalloonDialogView balloon)
    {
        var targets = line.targetsSettings;
        if (line.followTarget && targets.targetSettingsData is [var first, ..])
        {
            balloon.Object.SetActive(false);
            SetInputBlocked(true);
            var follow = new FollowEffectSettings { followObject = balloon.Rect, transformEffect = line.followPosition };
            follow.OnInitializeEffectEvent += () =>
            {
                SetInputBlocked(false);
                balloon.Show();
            };

            // remove the follow effect that was added when this line was last shown, because a line can be shown several times
            first.effectSettings = [.. first.effectSettings.Where(static effect => effect is not FollowEffectSettings), follow];
        }

        var effect = new TriggerObjectEffect(targets);
        effect.DispatchEvent();
        return effect;
    }

    // --- positions

    public void SetRectTransformValues(AnchoredRect rect, CharacterPositionType position, Vector2 offset, Vector2 scale) =>
        SetPlacement(rect, characterPositions[position], offset, scale);
    public void SetRectTransformValues(AnchoredRect rect, BalloonPositionType position, Vector2 offset, Vector2 scale) =>
        SetPlacement(rect, balloonPositions[position], offset, scale);

    static void SetPlacement(AnchoredRect rect, AnchoredRect reference, Vector2 offset, Vector2 scale)
    {
        rect.Object.LocalScale = new(scale, 1);
        rect.Placement = reference.Placement with { AnchoredPosition = reference.AnchoredPosition + offset };
    }
}
