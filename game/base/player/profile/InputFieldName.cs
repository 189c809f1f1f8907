namespace Vantor;

/// <summary>The field in which players change their name. A valid name is sent as soon as they have finished typing.</summary>
public class InputFieldName : Component
{
    public AddressableScriptableReference<RuntimePlayerDataScriptable> runtimePlayerDataScriptableReference = new();
    public TextField inputField = null!;

    /// <summary>The outline around the field while the name is invalid.</summary>
    public SceneObject outlineInputField = null!;
    public SceneObject invalidText = null!;
    public Colour invalidTextColor = new(1, 0, 0);

    /// <summary>Called with the new name when the server has accepted it.</summary>
    public CallbackList<string> OnEndEditNameWithSuccessEvent = new();

    /// <summary>Called with the typed name if it is invalid.</summary>
    public CallbackList<string> OnEndEditNameWithNotSuccessEvent = new();

    /// <summary>Called if the player has finished typing without changing the name.</summary>
    public CallbackList OnEndNotEditNameEvent = new();

    Colour originalTextColor;

    /// <summary>Completes when the last typed name has been sent to the server.</summary>
    public Task LastSave { get; private set; } = Task.CompletedTask;

    PlayerInfoData Info => GetPlayerData().playerInfo;

    public PlayerData GetPlayerData() => runtimePlayerDataScriptableReference.Value.Data;

    public TextField GetInputField() => inputField;

    protected override void OnCreated()
    {
        originalTextColor = inputField.ContentGraphic.Tint;
        ResetInput();
    }

    /// <summary>True while the text in the field isn't allowed as a name.</summary>
    public bool IsInvalid => invalidText.IsActiveSelf;

    public void SetIsInvalidName(bool isInvalid)
    {
        outlineInputField.SetActive(isInvalid);
        invalidText.SetActive(isInvalid);
        inputField.ContentGraphic.Tint = isInvalid ? invalidTextColor : originalTextColor;
    }

    /// <summary>Shows the player's current name.</summary>
    public void ResetInput()
    {
        SetIsInvalidName(false);
        SetTextName(Info.username);
    }

    public void SetTextName(string name) => inputField.Content = name;

    /// <summary>Marks the name as invalid, because it contains forbidden words or characters.</summary>
    public void OnValidateCensorIsMacth(string text)
    {
        OnEndEditNameWithNotSuccessEvent.Invoke(text);
        SetIsInvalidName(true);
    }

    /// <summary>Marks the typed name as invalid.</summary>
    public void RejectName(string name) => OnValidateCensorIsMacth(name);

    /// <summary>Saves the name, because it contains no forbidden words. If it is empty or hasn't changed, the field shows the current name again.</summary>
    public void OnValidateCensorIsNotMacth(string newName)
    {
        newName = newName.Trim();
        if (newName.Length == 0)
            ResetInput();
        else if (newName == Info.username)
        {
            ResetInput();
            OnEndNotEditNameEvent.Invoke();
        }
        else if (PlayerInfoData.IsValidName(newName))
            LastSave = Save(newName, previousSave: LastSave);
        else
            RejectName(newName);
    }

    /// <summary>Saves the name if the player has changed it and it contains only valid characters.</summary>
    public void SaveNameIfValid(string name) => OnValidateCensorIsNotMacth(name);

    /// <summary>Sends the new name to the server, after the previous one was sent.</summary>
    async Task Save(string newName, Task previousSave)
    {
        SetIsInvalidName(isInvalid: false);
        await previousSave;

        var changedInfo = Info.Copy();
        changedInfo.username = newName;
        try
        {
            var result = await Info.UpdatePlayerInfo(changedInfo);
            if (result.isSuccess)
                OnEndEditNameWithSuccessEvent.Invoke(newName);
        }
        catch (OperationCanceledException)
        {
            // nothing to do: the request was cancelled, and another screen tells the player why
        }
    }
}
