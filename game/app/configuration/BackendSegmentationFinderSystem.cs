namespace Vantor;

/// <summary>Asks the server which environment this version of the game has to use.</summary>
public class BackendSegmentationFinderSystem : InitializationSystem
{
    readonly SettingsGameConfigScriptable gameConfigScriptable = GameData.Get<SettingsGameConfigScriptable>();

    /// <summary>Downloads the section of the configuration that names the server environment, and selects this environment.</summary>
    protected override async Task<bool> Initialize()
    {
        var request = new GetAPIWebRequest(EndpointType.GetConfigsForClient) { gameUpdateSettings = GameUpdateSettings.UpdateOnly() };
        request.AddHeader("getConfig", "GameConfig");
        var result = await request.Request<GameResponseBase>();

        var configJson = result.response.responseText;
        RetrieveVersionConfig(configJson);
        Send(new OnBackendSegmentationComplete());
        return true;
    }

    /// <summary>Stores the downloaded configuration, and selects the server environment that it names for this version of the game. If it names none, or is
    /// invalid, the production environment stays in use.</summary>
    void RetrieveVersionConfig(string configJson)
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
