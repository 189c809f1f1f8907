namespace Tests.Game.Core.Ui;

/// <summary>Tests buttons that open menus, or lead to places in the city.</summary>
public sealed class MenuButtonTests : UiTest
{
    [Fact]
    public void Feature_button_shows_its_required_level_and_works_from_that_level()
    {
        var unlockedFeatures = new List<string>();
        EventManager.Instance.AddListener<OnUnlockFeature>(unlock => unlockedFeatures.Add(unlock.featureName));

        // at level 2, a tap must only show a hint with the required level
        var openedCount = 0;
        GameData.PlayerStatus.level = 2;
        var button = AddLeagueButton(requiredLevel: 5, onOpened: () => openedCount++);
        StepWorld(30);
        Tap("league");
        var hint = button.feedbackLocked!;
        Assert.True(hint.IsActiveSelf);
        Assert.Contains("5", button.feedbackLockedText!.text.Content);
        Assert.Equal(0, openedCount);

        // the hint disappears by itself after 2.4 seconds, which are 144 steps
        StepWorld(160);
        Assert.False(hint.IsActiveSelf);

        // at level 5, a tap must open the league, and remove the badge
        GameData.PlayerStatus.level = 5;
        StepWorld(30);
        Tap("league");
        Assert.Equal(1, openedCount);
        Assert.False(button.notice!.IsActiveSelf);
        Assert.Equal(["league"], unlockedFeatures);
    }

    /// <summary>Adds a button that opens the league from a certain level on. It has a badge that says that there is something new.</summary>
    FeatureButtonUI AddLeagueButton(int requiredLevel, Action onOpened)
    {
        var button = Screen.AddFeatureButton(icon: "league", label: "League", featureName: "league");
        button.unlockedButtonAction.Add(onOpened);
        var requirement = new RequirementData
        {
            requirementType = EnumType.STATUS,
            requirementSubType = RequirementsType.LEVEL,
            value = $"{requiredLevel}",
        };
        button.SetRequirements(requirement, setCanUnlock: true);
        button.SetNoticeOn();
        return button;
    }

    /// <summary>
    /// Several popups are open at once. The Enter key must only press a button in the popup on top, which isn't always the one that opened last.
    /// </summary>
    [Theory]
    [InlineData("below", "above")]
    [InlineData("above", "below")]
    public void Held_Enter_key_presses_only_one_button_in_the_top_popup(params string[] popupNames)
    {
        var answeredPopups = new List<string>();
        foreach (var name in popupNames)
            AddPopup(name);

        // the last child of the screen is drawn on top
        World.Scenes.FindObject("above")!.SetAsLastSibling();
        StepWorld(2);
        HoldEnterKey();
        Assert.Equal(["above"], answeredPopups);

        // the other popup is on top now, so the key must be pressed again for it
        HoldEnterKey();
        Assert.Equal(["above", "below"], answeredPopups);

        void AddPopup(string name)
        {
            var popup = Screen.AddChild(name);
            popup.AddActionButton(ButtonStyle.Primary, "", AnswerAndClose, width: 200).PressOnEnterKey();

            void AnswerAndClose()
            {
                answeredPopups.Add(name);
                popup.SetActive(false);
            }
        }
    }

    /// <summary>Sends the key's events as if the player held the key for a moment.</summary>
    void HoldEnterKey()
    {
        foreach (var kind in (InputKind[])[InputKind.KeyDown, InputKind.KeyRepeat, InputKind.KeyUp])
            World.Input.AddEvent(new InputEvent(kind, default, Key: Key.Enter));
        StepWorld(2);
    }

    [Fact]
    public void First_icon_tab_is_selected_until_another_tab_is_tapped()
    {
        // each tab calls its function when it is tapped
        var tappedTabs = new List<string>();
        var row = Screen.AddIconTabs(("home", () => tappedTabs.Add("home")), ("store", () => tappedTabs.Add("store")));
        row.Rect!.SizeDelta = new(160, 50);
        StepWorld(2);
        Assert.Equal("home", GetSelectedTab());

        Tap("store");
        Assert.Equal("store", GetSelectedTab());
        Assert.Equal(["store"], tappedTabs);

        string GetSelectedTab() => Assert.Single(row.GetAllInBranch<TabButtonUI>().FindAll(LooksSelected)).Object.Name;

        static bool LooksSelected(TabButtonUI tab) => tab.selected.IsActiveSelf && !tab.notSelected.IsActiveSelf;
    }

    [Fact]
    public void Side_menu_button_reversed_halfway_needs_half_the_animation_time()
    {
        const int stepsOfHalfSecond = GameTime.StepsPerSecond / 2, stepsOfTap = 3;
        var button = Screen.AddSideButton<SelectableMenuButton>(icon: "book", label: "Catalogue");
        var narrowWidth = button.rectUnselected;
        var wideWidth = button.rectSelected;
        StepWorld(2);

        // a tap makes the button wider within a second; the tap itself is a part of the first half of this second
        Tap("button");
        StepWorld(stepsOfHalfSecond - stepsOfTap);

        // the button must be halfway; each step changes its width by nearly 2 %, so it can be up to 3 % wider or narrower
        var middleWidth = (narrowWidth + wideWidth) / 2;
        var tolerance = (wideWidth - narrowWidth) * 0.03f;
        Assert.Equal(middleWidth, button.btRectTransform.Width, tolerance);

        // now another part of the menu opens, so the button must become narrow again, within a little more than half a second
        button.SetSelected("another", timeMenuTransition: 1);
        StepWorld(stepsOfHalfSecond + 2);
        Assert.Equal(narrowWidth, button.btRectTransform.Width);
        Assert.False(button.selectedTransition.hasEntered);
    }

    [Theory]
    [InlineData(true, true, true)]
    [InlineData(false, true, false)]
    [InlineData(true, false, false)]
    public void Sprite2DButton_ignores_taps_while_disabled_or_hidden(bool interactable, bool isShown, bool canBeTapped)
    {
        // the button can only be tapped while this transition shows it
        var transition = Screen.Add<GroupTransition>();
        transition.SetState(isShown);
        var button = new SceneObject("pin").Add<Sprite2DButton>(sprite =>
        {
            sprite.interactable = interactable;
            sprite.referenceTransition = transition;
        });

        var taps = 0;
        button.onClick.Add(() => taps++);
        button.OnPointerClick();
        Assert.Equal(canBeTapped ? 1 : 0, taps);
    }

    [Fact]
    public void Sprite2DButton_responds_only_in_the_allowed_camera_states()
    {
        const CameraState noState = CameraState.NULL;
        var states = Enum.GetValues<CameraState>().Where(static state => state != noState);
        var camera = GameData.Get<RuntimeCameraStateScriptable>().Data;
        var button = new SceneObject("pin").Add<Sprite2DButton>(static sprite => sprite.checkCityBuildingCameraState = true);
        var callCount = 0;
        button.onClick.Add(() => callCount++);
        foreach (var state in states)
        {
            camera.SetCameraState(state);

            // without useUnlock, the button must work in all states except for lockInCameraState
            button.useUnlock = false;
            button.lockInCameraState = noState;
            Assert.True(RespondsToTap(), $"the button must work in {state}");
            button.lockInCameraState = state;
            Assert.False(RespondsToTap(), $"the button must be locked in {state}");

            // with useUnlock, it must work only in unlockInCameraState
            button.useUnlock = true;
            button.unlockInCameraState = state;
            Assert.True(RespondsToTap(), $"the button must be unlocked in {state}");
            button.unlockInCameraState = noState;
            Assert.False(RespondsToTap(), $"the button must not work in {state}");
        }

        bool RespondsToTap()
        {
            callCount = 0;
            button.OnPointerClick();
            Assert.InRange(callCount, 0, 1);
            return callCount == 1;
        }
    }

    sealed class SelectableMenuButton : SideMainButtonAnimation
    {
        public override void OnClick() => SetSelected("menu", timeMenuTransition: 1);

        public override bool CheckIfSelected(string menuType) => menuType == "menu";
    }
}
