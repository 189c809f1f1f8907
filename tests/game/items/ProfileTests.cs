namespace Tests.Game.Items;

public sealed class ProfileTests : UiTest
{
    readonly PlayerInfoData info;
    readonly PopupCustomizePlayer popup;
    readonly List<TriggerWebRequest> sentRequests = [];

    public ProfileTests()
    {
        info = GameData.Get<RuntimePlayerInfoScriptable>().Data;
        info.username = "Ann";
        info.avatarIndex = 0;
        new SceneObject("pages").Add<PagesController>();
        popup = PopupCustomizePlayer.Build(Screen);
        popup.page.SetPageEnableStatus(true);
        EventManager.Instance.AddListener<TriggerWebRequest>(sentRequests.Add);
        StepWorld(30);
    }

    /// <summary>Types a name into the text field, and leaves the field.</summary>
    void EnterName(string name)
    {
        Tap("name");
        popup.namePlayer.SetTextName("");
        foreach (var letter in name)
            World.Input.AddEvent(new InputEvent(InputKind.Text, default, Character: letter));
        StepWorld(2);

        // Escape ends the input
        World.Input.AddEvent(new InputEvent(InputKind.KeyDown, default, Key: Key.Escape));
        World.Input.AddEvent(new InputEvent(InputKind.KeyUp, default, Key: Key.Escape));
        StepWorld(2);
    }

    /// <summary>Answers a request as the server does: it accepts the new data and sends the same data back.</summary>
    void AnswerRequest(int requestIndex)
    {
        var request = sentRequests[requestIndex];
        request.asyncReturn!(new(responseText: request.jsonBody, isSuccess: true, responseCode: 200, responseInfoMessage: ""));
    }

    [Theory]
    [InlineData("Bob", 1, false)]
    [InlineData("Ann", 0, false)] // the player already has this name
    [InlineData("you idiot", 0, true)] // contains an insult
    [InlineData("<b>Bob</b>", 0, true)] // contains formatting
    [InlineData("   ", 0, false)]
    public void Only_a_valid_new_player_name_is_sent_to_the_server(string name, int expectedRequests, bool isInvalid)
    {
        EnterName(name);
        Assert.Equal(expectedRequests, sentRequests.Count);
        Assert.Equal(isInvalid, popup.namePlayer.invalidText.IsActiveSelf);
    }

    [Fact]
    public void Profile_with_an_invalid_name_closes_with_Escape_but_not_with_Done()
    {
        var closings = 0;
        EventManager.Instance.AddListener<TriggerClosePopup>(_ => closings++);

        // the button "Done" must not close the profile, because the name contains an insult
        EnterName("you idiot");
        Tap("done");
        Assert.Equal(0, closings);

        // Escape must close it
        World.Input.AddEvent(new InputEvent(InputKind.KeyDown, default, Key: Key.Escape));
        StepWorld(30);
        Assert.Equal(1, closings);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Avatar_chosen_while_the_name_is_being_saved_is_sent_afterwards(bool closesProfile)
    {
        EnterName("Bob");

        // chooses the avatar before the first one, which is the last one
        popup.EditCharacterIndex(next: false);
        if (closesProfile)
            popup.ClosePopup();
        StepWorld(2);

        // until the server answers, only the name has been sent
        Assert.Single(sentRequests);
        AnswerRequest(requestIndex: 0);
        StepWorld(3);
        if (!closesProfile)
            popup.ClosePopup();

        // the second request must contain the avatar, which is the last of eight
        Assert.Equal(2, sentRequests.Count);
        AnswerRequest(requestIndex: 1);
        StepWorld(3);
        Assert.Equal("Bob", info.username);
        Assert.Equal(7, info.avatarIndex);
    }
}
