global using Kindra.ConsentManagementPlatform;
global using Kindra.ConsentManagementPlatform.Interfaces;
global using Kindra.ConsentManagementPlatform.Scripts;
