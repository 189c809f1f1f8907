namespace Tests.Game.Items;

public sealed class ProfileTests : UiTest
{
    readonly PlayerInfoData info;
    readonly PopupCustomizePlayer popup;
    readonly List<TriggerWebRequest> sent = [];

    public ProfileTests()
    {
        info = DataContainers.Get<RuntimePlayerInfoScriptable>().Data;
        (info.username, info.avatarIndex) = ("Ann", 0);
        new SceneObject("pages").Add<PagesController>();
        popup = PopupCustomizePlayer.Build(Screen);
        popup.page.SetPageEnableStatus(true);
        EventManager.Instance.AddListener<TriggerWebRequest>(sent.Add);
        Step(30);
    }

    void Write(string name)
    {
        Tap("name");
        popup.namePlayer.SetTextName("");
        foreach (var letter in name)
            World.Input.Add(new InputEvent(InputKind.Text, default, Text: letter));
        Step(2);
        World.Input.Add(new InputEvent(InputKind.KeyDown, default, Key: Key.Escape));
        World.Input.Add(new InputEvent(InputKind.KeyUp, default, Key: Key.Escape));
        Step(2);
    }

    void Answer(int requestIndex) => sent[requestIndex].asyncReturn!(new(sent[requestIndex].jsonBody, true, 200, ""));

    [Theory]
    [InlineData("Bob", 1, false)]
    [InlineData("Ann", 0, false)]
    [InlineData("you idiot", 0, true)]
    [InlineData("<b>Bob</b>", 0, true)]
    [InlineData("   ", 0, false)]
    public void Only_a_good_new_name_is_sent(string name, int expectedRequests, bool isInvalid)
    {
        Write(name);
        Assert.Equal((expectedRequests, isInvalid), (sent.Count, popup.namePlayer.invalidText.ActiveSelf));
    }

    [Fact]
    public void Done_keeps_the_profile_open_while_the_name_is_refused_and_Escape_closes_it()
    {
        var closings = 0;
        EventManager.Instance.AddListener<TriggerClosePopup>(_ => closings++);
        Write("you idiot");
        Tap("done");
        Assert.Equal(0, closings);
        World.Input.Add(new InputEvent(InputKind.KeyDown, default, Key: Key.Escape));
        Step(30);
        Assert.Equal(1, closings);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_picture_that_is_chosen_while_the_name_is_being_saved_is_sent_after_it(bool closesProfile)
    {
        Write("Bob");
        popup.EditCharacterIndex(next: false);
        if (closesProfile)
            popup.ClosePopup();
        Step(2);
        Assert.Single(sent);
        Answer(0);
        Step(3);
        if (!closesProfile)
            popup.ClosePopup();
        Assert.Equal(2, sent.Count);
        Answer(1);
        Step(3);
        Assert.Equal(("Bob", 7), (info.username, info.avatarIndex));
    }
}
