namespace Vantor;

partial class CityAuctionInvitationView
{
    const float LetterSize = 430, FallHeight = 620, TiltAngle = 24, MinPaperScale = 0.3f;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("invitation").FillParent();
        return root.Add<CityAuctionInvitationView>(view =>
        {
            var window = root.AddChild("window").FillParent();
            window.AddChild("veil").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.DarkOverlay);
            window.AddLightRays(Theme.Gold.WithAlpha(0.3f));
            var envelope = window.AddPicture(Icons.GetPortrait("map_letter"), LetterSize).Object.PinAt(Anchor.Centre, new(LetterSize), new(0, 20));
            var openButton = window.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.Map, "letter_open"), view.OpenAnimation).PressOnEnterKey();

            // handles the back key as soon as the window opens; the button appears later, and until then the key would ask whether to quit
            window.Add<BackButtonUI>(back => back.button = openButton.button);
            view.buttonToOpen = openButton.Object.PinAt(Anchor.Centre, size: new(220, Theme.ButtonHeight), offset: new(0, -LetterSize / 2 - 20));
            var paper = window.AddPanel("", view.BuildLetter, width: 560, close: view.Close);
            paper.Find("title")!.Get<Text>()!.Localize(new(TextTables.Map, "invited"));
            CollectionItemView.Build(window);
            view.letterContent = paper.Add<CanvasGroup>();
            view.BuildAnimation(envelope, paper);
            view.showLetterAudioData = new() { audioClip = AudioList.MAP_LETTER, audioType = AudioType.SFX };
            view.openLetterAudioData = new() { audioClip = AudioList.UNLOCK_NEW_COLLECTION, audioType = AudioType.SFX };
            view.BindAnimation();
            var fade = window.AddFadeTransition();
            root.Add<UIPage>(page =>
            {
                page.transitions = [fade];
                page.onEnterPage.Add(view.Fill);
            });
        }).Object.Get<UIPage>()!;
    }

    void BuildLetter(SceneObject body)
    {
        collectionName = body.AddEmptyText(Theme.Heading with { FontSize = 26, Align = TextAlign.Centre });
        inviteDescription = body.AddEmptyText(Theme.Label with { FontSize = 17, Align = TextAlign.Centre });
        itemsIcons = CollectionItemRowFactory.AddItemRow(body, 90);
        body.AddRow(row =>
        {
            row.AddText(new LocalizedText(TextTables.Map, "ends_in"), Theme.Label with { FontSize = 17, Wraps = false });
            timerInvite = row.AddTimer();
        }, Theme.SpacingS, name: "time left").AlignChildren(Anchor.Centre);
        body.AddRow(row =>
        {
            row.AddActionButton(ButtonStyle.Secondary, new LocalizedText(TextTables.Map, "letter_later"), Close);
            row.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.Map, "letter_go"), GoToPin).PressOnEnterKey();
        }, name: "answers");
    }

    void BuildAnimation(SceneObject envelope, SceneObject paper)
    {
        var eventListener = animationEventListener = Object.Add<AnimationMultiEventListener>();
        var envelopePosition = envelope.Rect!.AnchoredPosition;
        inviteAnimation = Object.Add<Animator>()
            .AddState(new("closed")
            {
                OnEntered = () =>
                {
                    envelope.SetActive(false);
                    paper.SetActive(false);
                },
            })
            .AddState(new("arriving", 0.9f) { OnEntered = () => envelope.SetActive(true), ShowAtProgress = Arrive, NextStateName = "shown" })
            .AddState(new("shown") { OnEntered = () => eventListener.DoCallback(ShownEvent) })
            .AddState(new("opening", 0.7f) { OnEntered = () => paper.SetActive(true), ShowAtProgress = Unfold, NextStateName = "opened" })
            .AddState(new("opened")
            {
                OnEntered = () =>
                {
                    envelope.SetActive(false);
                    eventListener.DoCallback(OpenedEvent);
                },
            })
            .AddTransition(null, "closed", static animator => animator.GetInt(StateParameter) == 0)
            .AddTransition("closed", "arriving", static animator => animator.GetInt(StateParameter) == 1)
            .AddTransition("shown", "opening", static animator => animator.GetInt(StateParameter) == 2);

        void Arrive(float progress)
        {
            var remaining = 1 - Ease.BackOut.GetProgress(progress);
            envelope.Rect!.AnchoredPosition = envelopePosition + new Vector2(0, FallHeight * remaining);
            envelope.LocalEulerAngles = new(0, 0, TiltAngle * remaining);
            envelope.LocalScale = Vector3.One;
        }

        // enlarges the letter's paper while the envelope falls off the screen
        void Unfold(float progress)
        {
            var size = Ease.BackOut.GetProgress(progress);
            paper.LocalScale = new(MinPaperScale + (1 - MinPaperScale) * size);
            envelope.Rect!.AnchoredPosition = envelopePosition - new Vector2(0, FallHeight * progress * progress);
        }
    }
}
