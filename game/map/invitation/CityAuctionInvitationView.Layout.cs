namespace Vantor;

partial class CityAuctionInvitationView
{
    const float LetterSize = 430, FallHeight = 620, TiltAngle = 24, MinPaperScale = 0.3f;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("invitation").FillParent();
        var window = root.AddChild("window").FillParent();
        var view = root.Add<CityAuctionInvitationView>(view => view.BuildWindow(window));

        view.fade = window.AddFadeTransition();
        return root.Add<UIPage>(page =>
        {
            page.transitions = [view.fade];
            page.onEnterPage.Add(view.Fill);
        });
    }

    /// <summary>Builds the closed envelope, the button that opens it, and the sheet of paper that then appears.</summary>
    void BuildWindow(SceneObject window)
    {
        window.AddChild("veil").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.DarkOverlay);
        window.AddLightRays(Theme.Gold.WithAlpha(0.3f));
        var envelope = window.AddPicture(Icons.GetModelPicture("map_letter"), LetterSize).Object;
        envelope.PinAt(Anchor.Centre, size: new(LetterSize), offset: new(0, 20));
        BuildOpenButton(window);

        var paper = window.AddPanel(title: "", BuildLetter, width: 560, close: Close);
        paper.Find("title")!.Get<Text>()!.Localize(new(TextTables.Map, "invited"));
        letterContent = paper.Add<CanvasGroup>();

        // this view opens when the player taps one of the items on the paper
        CollectionItemView.Build(window);

        BuildAnimation(envelope, paper);
        BindAnimation();
    }

    /// <summary>Adds the button below the envelope.</summary>
    void BuildOpenButton(SceneObject window)
    {
        var openButton = window.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.Map, "letter_open"), OpenLetter).PressOnEnterKey();
        buttonToOpen = openButton.Object.PinAt(Anchor.Centre, size: new(220, Theme.ButtonHeight), offset: new(0, -LetterSize / 2 - 20));

        // handles the back key as soon as the window opens; the button appears later, and until then the key would ask whether to quit
        window.Add<BackButtonUI>(back => back.button = openButton.button);
    }

    void BuildLetter(SceneObject body)
    {
        collectionName = body.AddEmptyText(Theme.Heading with { FontSize = 26, Align = TextAlign.Centre });
        inviteDescription = body.AddEmptyText(Theme.Label with { FontSize = 17, Align = TextAlign.Centre });
        itemsIcons = CollectionItemRowFactory.AddItemRow(body, size: 90);

        var timeRow = body.AddRow(spacing: Theme.SpacingS, name: "time left").AlignChildren(Anchor.Centre);
        timeRow.AddText(new LocalizedText(TextTables.Map, "ends_in"), Theme.Label with { FontSize = 17, Wraps = false });
        timerInvite = timeRow.AddTimer();

        var buttonRow = body.AddRow(name: "answers");
        buttonRow.AddActionButton(ButtonStyle.Secondary, new LocalizedText(TextTables.Map, "letter_later"), Close);
        buttonRow.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.Map, "letter_go"), GoToPin).PressOnEnterKey();
    }

    /// <summary>Builds the animations of the letter: the envelope arrives and waits for the player, then the paper comes out of it.</summary>
    void BuildAnimation(SceneObject envelope, SceneObject paper)
    {
        animationEventListener = Object.Add<AnimationMultiEventListener>();
        var restPosition = envelope.Rect!.AnchoredPosition;

        // the letter goes through these states one after another. It waits in "closed" and "shown" until StateParameter changes
        inviteAnimation = Object.Add<Animator>()
            .AddState(new("closed") { OnEntered = HideAll })
            .AddState(new("arriving", 0.9f) { OnEntered = () => envelope.SetActive(true), ShowAtProgress = DropEnvelope, NextStateName = "shown" })
            .AddState(new("shown") { OnEntered = () => animationEventListener.DoCallback(ShownEvent) })
            .AddState(new("opening", 0.7f) { OnEntered = () => paper.SetActive(true), ShowAtProgress = UnfoldPaper, NextStateName = "opened" })
            .AddState(new("opened") { OnEntered = FinishOpening })
            .AddTransition(from: null, "closed", static animator => animator.GetInt(StateParameter) == HiddenState)
            .AddTransition("closed", "arriving", static animator => animator.GetInt(StateParameter) == ClosedState)
            .AddTransition("shown", "opening", static animator => animator.GetInt(StateParameter) == OpenState);

        void HideAll()
        {
            envelope.SetActive(false);
            paper.SetActive(false);
        }

        // the envelope falls from above, and turns upright on the way
        void DropEnvelope(float progress)
        {
            var remaining = 1 - Ease.BackOut.GetProgress(progress);
            envelope.Rect!.AnchoredPosition = restPosition + new Vector2(0, FallHeight * remaining);
            envelope.LocalEulerAngles = new(0, 0, TiltAngle * remaining);
            envelope.LocalScale = Vector3.One;
        }

        // the paper grows while the envelope falls off the screen
        void UnfoldPaper(float progress)
        {
            var growth = Ease.BackOut.GetProgress(progress);
            paper.LocalScale = new(MinPaperScale + (1 - MinPaperScale) * growth);
            envelope.Rect!.AnchoredPosition = restPosition - new Vector2(0, FallHeight * progress * progress);
        }

        void FinishOpening()
        {
            envelope.SetActive(false);
            animationEventListener.DoCallback(OpenedEvent);
        }
    }
}
