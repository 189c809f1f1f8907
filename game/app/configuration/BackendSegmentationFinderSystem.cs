namespace Vantor;

/// <summary>Asks the server which environment this version of the game has to use.</summary>
public class BackendSegmentationFinderSystem : InitializationSystem
{
    readonly SettingsGameConfigScriptable gameConfigScriptable = GameData.Get<SettingsGameConfigScriptable>();

    protected override async Task<bool> Initialize()
    {
        var configJson = await RetrieveVersionConfig();
        SelectEnvironment(configJson);
        Send(new OnBackendSegmentationComplete());
        return true;
    }

    /// <summary>Downloads the section of the configuration that names the server environment for each version of the game.</summary>
    static async Task<string> RetrieveVersionConfig()
    {
        var request = new GetAPIWebRequest(EndpointType.GetConfigsForClient) { gameUpdateSettings = GameUpdateSettings.UpdateOnly() };
        request.AddHeader("getConfig", "GameConfig");
        var result = await request.Request<GameResponseBase>();
        return result.response.responseText;
    }

    /// <summary>Stores the configuration, and selects the server environment for this version of the game. If the configuration names none, or is invalid, the
    /// production environment stays in use.</summary>
    void SelectEnvironment(string configJson)
    {
        try
        {
            var config = GameJson.Deserialize<GameConfigData>(configJson);
            if (config is null)
                return;

            gameConfigScriptable.Initialize(config);
            var environmentOfThisVersion = config.clientVersionEnv.Find(static pair => pair.version == Constants.VERSION);
            if (environmentOfThisVersion is not null)
                APIEndpoints.SelectEnvironment(environmentOfThisVersion.env);
        }
        catch (JsonException failure)
        {
            Log.Exception(failure, "environment of this version");
        }
    }
}
