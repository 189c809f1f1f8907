namespace Vantor;

/// <summary>Adds methods to HelperCore that send requests to the server.</summary>
public static class EndpointExtensions
{
    extension(HelperCore)
    {
        /// <summary>Loads the data of an endpoint again.</summary>
        public static void ReloadEndpoint(OperationPath endpoint) => Send(new TriggerLoadAgainEndpoint(endpoint));
    }
}
