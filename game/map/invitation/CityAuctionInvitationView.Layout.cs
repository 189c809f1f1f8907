namespace Vantor;

partial class CityAuctionInvitationView
{
    const float LetterSize = 430, FallHeight = 620, Tilt = 24, MinPaperScale = 0.3f;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.Child("invitation").FillParent();
        return root.Add<CityAuctionInvitationView>(view =>
        {
            var window = root.Child("window").FillParent();
            window.Child("veil").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.Veil);
            window.Rays(Theme.Gold.WithAlpha(0.3f));
            var envelope = window.Picture(Icons.Portrait("map_letter"), LetterSize).Object.PinAt(new(0.5f), new(LetterSize), new(0, 20));
            var openButton = window.ActionButton(ButtonStyle.Go, new LocalizedText(Texts.Map, "letter_open"), view.OpenAnimation).PressOnEnter();
            // handles the back key even before the letter has arrived, because the key would otherwise quit the game
            window.Add<BackButtonUI>(back => back.button = openButton.button);
            view.buttonToOpen = openButton.Object.PinAt(new(0.5f), new(220, Theme.ButtonHeight), new(0, -LetterSize / 2 - 20));
            var paper = window.Panel("", view.BuildLetter, 560, close: view.Close);
            paper.Find("title")!.Get<Text>()!.Localized(new(Texts.Map, "invited"));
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
        collectionName = body.Text("", Theme.Heading with { Size = 26, Align = TextAlign.Centre });
        inviteDescription = body.Text("", Theme.Label with { Size = 17, Align = TextAlign.Centre });
        itemsIcons = GreatCollectionRow.Build(body, 90);
        body.Row(row =>
        {
            row.Text(new LocalizedText(Texts.Map, "ends_in"), Theme.Label with { Size = 17, Wraps = false });
            timerInvite = row.Timer();
        }, Theme.SpacingS, name: "time left").CentreChildren().Get<RowLayout>()!.Alignment = new(0.5f);
        body.Row(row =>
        {
            row.ActionButton(ButtonStyle.Secondary, new LocalizedText(Texts.Map, "letter_later"), Close);
            row.ActionButton(ButtonStyle.Go, new LocalizedText(Texts.Map, "letter_go"), GoToPin).PressOnEnter();
        }, name: "answers");
    }

    void BuildAnimation(SceneObject envelope, SceneObject paper)
    {
        var eventListener = animationEventListener = Object.Add<AnimationMultiEventListener>();
        var envelopePosition = envelope.Rect!.AnchoredPosition;
        inviteAnimation = Object.Add<Animator>()
            .AddState(new("closed")
            {
                Entered = () =>
                {
                    envelope.SetActive(false);
                    paper.SetActive(false);
                },
            })
            .AddState(new("arriving", 0.9f) { Entered = () => envelope.SetActive(true), ShowAt = Arrive, Next = "shown" })
            .AddState(new("shown") { Entered = () => eventListener.DoCallback(Shown) })
            .AddState(new("opening", 0.7f) { Entered = () => paper.SetActive(true), ShowAt = Unfold, Next = "opened" })
            .AddState(new("opened")
            {
                Entered = () =>
                {
                    envelope.SetActive(false);
                    eventListener.DoCallback(Opened);
                },
            })
            .AddTransition(null, "closed", static animator => animator.GetInt(State) == 0)
            .AddTransition("closed", "arriving", static animator => animator.GetInt(State) == 1)
            .AddTransition("shown", "opening", static animator => animator.GetInt(State) == 2);

        void Arrive(float progress)
        {
            var remaining = 1 - Ease.BackOut.At(progress);
            envelope.Rect!.AnchoredPosition = envelopePosition + new Vector2(0, FallHeight * remaining);
            envelope.LocalAngles = new(0, 0, Tilt * remaining);
            envelope.LocalScale = Vector3.One;
        }

        // enlarges the letter's paper while the envelope falls off the screen
        void Unfold(float progress)
        {
            var size = Ease.BackOut.At(progress);
            paper.LocalScale = new(MinPaperScale + (1 - MinPaperScale) * size);
            envelope.Rect!.AnchoredPosition = envelopePosition - new Vector2(0, FallHeight * progress * progress);
        }
    }
}
