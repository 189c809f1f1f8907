namespace Vantor;

/// <summary>What a feature asks of the server road.</summary>
public static class EndpointCalls
{
    extension(HelperCore)
    {
        /// <summary>Asks the server once more for what an operation brings.</summary>
        public static void ReloadEndpoint(OperationPath endpoint) => Send(new TriggerLoadAgainEndpoint(endpoint));
    }
}
