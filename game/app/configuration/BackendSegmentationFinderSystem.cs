namespace Vantor;

/// <summary>Asks the server which environment this version of the game has to use.</summary>
public class BackendSegmentationFinderSystem : InitializationSystem
{
    readonly SettingsGameConfigScriptable gameConfigScriptable = GameData.Get<SettingsGameConfigScriptable>();

    protected override async Task<bool> Initialize()
    {
        var request = new GetAPIWebRequest(EndpointType.GetConfigsForClient) { gameUpdateSettings = GameUpdateSettings.UpdateOnly() };
        request.AddHeader("getConfig", "GameConfig");
        var result = await request.Request<GameResponseBase>();
        RetrieveVersionConfig(result.response.responseText);

        Send(new OnBackendSegmentationComplete());
        return true;
    }

    /// <summary>Reads the server environment from the response. If the response is invalid, the production environment stays in use.</summary>
    void RetrieveVersionConfig(string text)
    {
        try
        {
            var config = GameJson.Deserialize<GameConfigData>(text);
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
