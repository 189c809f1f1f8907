/// <summary>The current server environment and the addresses of its services.</summary>
public static class APIEndpoints
{
    public const string DEV = "dev";
    public const string STAG = "stag";
    public const string PROD = "prod";

    static Selection CurrentSelection => World.Current.GetSingleton<Selection>();

    public static string DEV_API => CurrentSelection.Addresses.developmentServer;
    public static string STAG_API => CurrentSelection.Addresses.stagingServer;
    public static string PROD_API => CurrentSelection.Addresses.productionServer;

    /// <summary>The current environment. It is production until another one is selected.</summary>
    public static string kindraEnv => CurrentSelection.Environment;

    /// <summary>The address of the game server, with a slash at the end.</summary>
    public static string kindraAPI => kindraEnv switch
    {
        DEV => DEV_API,
        STAG => STAG_API,
        _ => PROD_API,
    };

    /// <summary>The address of the account service, with a slash at the end.</summary>
    public static string AccountAddress => CurrentSelection.Addresses.accountService;

    /// <summary>The address of the service that verifies receipts, with a slash at the end.</summary>
    public static string VerifierAddress => CurrentSelection.Addresses.receiptVerifier;

    /// <summary>Selects the server environment: <see cref="DEV"/>, <see cref="STAG"/> or <see cref="PROD"/>. Other names are ignored.</summary>
    public static void SelectEnvironment(string environment)
    {
        if (environment is DEV or STAG or PROD)
            CurrentSelection.Environment = environment;
    }

    public static void SetAddresses(ServerAddresses addresses) => CurrentSelection.Addresses = addresses;

    sealed class Selection
    {
        public string Environment = PROD;
        public ServerAddresses Addresses = new();
    }
}
